import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { getLocalDataOwner } from "./data-owner";

// The privacy policy is accepted before the account exists. So the acceptance is stored on the device, first without an
// account, then for the new one, until the server has recorded it.

/** The version of the privacy policy that a new account accepts. */
export const PRIVACY_POLICY_VERSION = "2026-10-11";

const UNBOUND = "korvane.privacyPolicy.pendingAcceptance";
const keyOf = (userId: string) => `${UNBOUND}.${userId}`;

/** Called when someone registers with the box ticked. */
export const rememberPendingPrivacyAcceptance = (): void =>
  void writeDeviceItem(UNBOUND, PRIVACY_POLICY_VERSION);

/** Called before an ordinary sign-in: an acceptance left by an unfinished registration is not this person's. */
export const forgetPendingPrivacyAcceptance = (): void => void writeDeviceItem(UNBOUND, null);

/** Assigns an acceptance without an account to the one that has just signed up. */
export function bindPendingPrivacyAcceptance(userId: string): void {
  const version = readDeviceItem(UNBOUND);
  if (version && writeDeviceItem(keyOf(userId), version)) writeDeviceItem(UNBOUND, null);
}

/** The version that the signed-in account has accepted and the server doesn't know of; null if there is none. */
export function readPendingPrivacyAcceptance(): string | null {
  const owner = getLocalDataOwner();
  return owner ? readDeviceItem(keyOf(owner)) : null;
}

/**
 * Sends the signed-in account's pending acceptance; returns whether it was recorded. After a failure it stays pending.
 */
export async function sendPendingPrivacyAcceptance(
  send: (version: string) => Promise<unknown>,
): Promise<boolean> {
  const owner = getLocalDataOwner();
  const version = readPendingPrivacyAcceptance();
  if (!owner || !version) return false;
  try {
    await send(version);
  } catch {
    return false;
  }
  writeDeviceItem(keyOf(owner), null);
  return true;
}
