import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { getLocalDataOwner } from "../device/data-owner";

// The account of the stored session. Race: after a new sign-in, the cookie belongs to the next account a moment before
// the device's data do, and pending writes of the former one must not be sent with it.
const KEY = "korvane.sessionUser";

export const rememberSessionUser = (id: string | null): void => void writeDeviceItem(KEY, id);

export const readSessionUser = (): string | null => readDeviceItem(KEY);

/** Whether a request that belongs to this account may be sent now. */
export function isSignedIn(owner: string): boolean {
  const sessionUser = readSessionUser();
  return getLocalDataOwner() === owner && (sessionUser === null || sessionUser === owner);
}

/** Whether somebody signed in here and has not signed out since. */
export const isSessionKept = (): boolean => readSessionUser() !== null;
