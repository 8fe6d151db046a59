import { captureAppScreenshot } from "@/hooks/feedback";

/** A screenshot for a report; empty if that fails, and the report is sent without one. */
export async function grabScreenshotForReport(): Promise<string> {
  try {
    return await captureAppScreenshot();
  } catch (error) {
    console.warn("Feedback capture failed:", error);
    return "";
  }
}
