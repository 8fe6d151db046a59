import { emitAppEvent } from "@/platform/events";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { getLocalDataOwner } from "./data-owner";
import { forgetBackups } from "./known-backups";
import { logFailure } from "./log-failure";

// The accounts that may have lost data through a damaged file. Each is told once, when it is signed in.

export const LOSS_NOTED = "korvane:loss-noted";
const KEY = "korvane.mayMissData.";
const LOST = "korvane.hasLostData.";

/**
 * Notes a loss for these accounts. Null if the owners are unknown: then for the signed-in account. `where` names the
 * damaged part for the log.
 */
export function noteLoss(owners: readonly string[] | null, where: string): void {
  for (const owner of owners ?? [getLocalDataOwner()]) {
    if (!owner) continue;
    for (const key of [KEY, LOST]) writeDeviceItem(key + owner, "yes");
    // The backup on the server may have what is lost here.
    forgetBackups(owner);
  }
  emitAppEvent(LOSS_NOTED);
  logFailure(`[lost-data] ${where} was damaged:`, new Error());
}

/** Whether the account may have lost data since they came to this phone, reported or not. */
export const hasLost = (owner: string): boolean => readDeviceItem(LOST + owner) !== null;

/** Called when all of the account's data have come to this phone again. */
export const forgetLoss = (owner: string): void => void writeDeviceItem(LOST + owner, null);

/** Returns whether a loss is still to be reported to the account, and marks it as reported. */
export function consumeLossNotice(owner: string): boolean {
  const isNoted = readDeviceItem(KEY + owner) !== null;
  if (isNoted) writeDeviceItem(KEY + owner, null);
  return isNoted;
}
