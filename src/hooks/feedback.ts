import { Dimensions } from "react-native";
import { compressImageToDataUrl } from "@/data/device/image-compression";
import { feedback } from "@/data/server/endpoints/feedback";
import { LOCALE_KEY } from "@/i18n/locale";
import { appVersion } from "@/platform/device-info";
import { currentRoutePath } from "@/platform/route-memory";
import { captureScreenFile } from "@/platform/screen/screen-capture";
import { readDeviceItem } from "@/platform/storage/device-storage";
import { useWrite, type WriteOptions } from "./core/write";

/** In the order in which the form offers them. */
export const FEEDBACK_KINDS = ["bug", "idea", "other"] as const;
export const FEEDBACK_MESSAGE_MAX = 2000;

export type FeedbackKind = (typeof FEEDBACK_KINDS)[number];

// Ready for use: no screen needs it yet.
export const isFeedbackKind = (value: unknown): value is FeedbackKind =>
  FEEDBACK_KINDS.some((kind) => kind === value);

/** The screen and the device that the feedback was written on. */
export interface FeedbackContext {
  route: string;
  viewport: string;
  locale?: string;
  appVersion?: string;
}

export interface FeedbackReport extends FeedbackContext {
  kind: FeedbackKind;
  message: string;
  /** A JPEG data URL. */
  screenshotBase64?: string;
}

export function captureContext(): FeedbackContext {
  const { width, height } = Dimensions.get("window");
  return {
    route: currentRoutePath(),
    viewport: `${Math.round(width)}x${Math.round(height)}`,
    locale: readDeviceItem(LOCALE_KEY) || undefined,
    appVersion: appVersion(),
  };
}

// Ready for use: no screen needs it yet.
export const isCaptureSupported = (): boolean => true;

/** A screenshot as a JPEG data URL, small enough to be sent. */
export async function captureAppScreenshot(): Promise<string> {
  const { uri, release } = await captureScreenFile(0.8);
  try {
    return await compressImageToDataUrl(uri);
  } finally {
    release();
  }
}

/** Sends feedback about the app, or a report of a conversation. */
export const useSubmitFeedback = (options?: WriteOptions<FeedbackReport>) =>
  useWrite({ write: (report: FeedbackReport) => feedback.submit(report) }, options);
