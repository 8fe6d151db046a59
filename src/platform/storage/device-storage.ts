import type { SmallStorage } from "./small-storage";
import { deviceBackend, runBackend } from "./storage-backend";

/** Stays until it is removed. Its keys begin with "korvane.". */
export const deviceStorage: SmallStorage = deviceBackend;

/** Stays as long as this run of the app (in the browser: the tab). */
export const sessionStorage: SmallStorage = runBackend;

/** The value under a key of the device, or null when there is none or the storage fails. */
export function readDeviceItem(key: string): string | null {
  try {
    return deviceStorage.getItem(key);
  } catch {
    return null;
  }
}

/** Writes a value, or removes it for null. Never throws; returns whether it worked. */
export function writeDeviceItem(key: string, value: string | null): boolean {
  try {
    if (value === null) deviceStorage.removeItem(key);
    else deviceStorage.setItem(key, value);
    return true;
  } catch {
    return false;
  }
}
