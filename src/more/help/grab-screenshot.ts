import { captureAppScreenshot } from "@/hooks/feedback";

/** The screen as it is now, for a report; empty where it can't be had: the report goes without it. */
export async function grabScreenshotForReport(): Promise<string> {
  try {
    return await captureAppScreenshot();
  } catch (error) {
    console.warn("Feedback capture failed:", error);
    return "";
  }
}
