import { emitAppEvent, onAppEvent } from "@/platform/events";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

export const KEEP_WEEK_OFFLINE_KEY = "korvane.keepWeekOffline";
const CHANGED = "korvane:keep-week-offline";

/** Whether to prefetch the pictures and foods of the coming week. On by default. */
export const readKeepWeekOffline = (): boolean =>
  !["0", "false"].includes(readDeviceItem(KEEP_WEEK_OFFLINE_KEY) ?? "");

export function writeKeepWeekOffline(on: boolean): void {
  if (writeDeviceItem(KEEP_WEEK_OFFLINE_KEY, on ? "1" : "0")) emitAppEvent(CHANGED);
}

export const subscribeKeepWeekOffline = (listener: () => void): (() => void) =>
  onAppEvent(CHANGED, () => listener());
