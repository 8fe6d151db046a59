import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

const KEY = "korvane.lastUserId";

/** The account that used this device last; null after a sign-out. */
export const readLastSessionUserId = (): string | null => readDeviceItem(KEY) || null;

export function rememberSessionUserId(userId: string): void {
  if (userId) writeDeviceItem(KEY, userId);
}

export const forgetSessionUserId = (): void => void writeDeviceItem(KEY, null);

/** Whether the data on the device belong to another account than the one signed in now. */
export function didAccountSwitch(
  remembered: string | null,
  cached: string | null,
  next: string | null,
): boolean {
  const former = remembered ?? cached;
  return next !== null && former !== null && former !== next;
}
