import { emitAppEvent } from "@/platform/events";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { getLocalDataOwner } from "./data-owner";

// Notes whose data a damaged file may have taken. Each of these accounts is told once, when it is signed in.

export const LOSS_NOTED = "korvane:loss-noted";
const KEY = "korvane.mayMissData.";
const LOST = "korvane.hasLostData.";

/** Notes a loss for these accounts. Null if nothing tells any more whose data they were: then whoever is signed in. */
export function noteLoss(owners: readonly string[] | null): void {
  for (const owner of owners ?? [getLocalDataOwner()])
    if (owner) for (const key of [KEY, LOST]) writeDeviceItem(key + owner, "yes");
  emitAppEvent(LOSS_NOTED);
}

/** Whether this phone may lack something of an account's data, told or not, since it got them. */
export const hasLost = (owner: string): boolean => readDeviceItem(LOST + owner) !== null;

/** The account's data have come here anew. */
export const forgetLoss = (owner: string): void => void writeDeviceItem(LOST + owner, null);

/** Whether an account may miss something and hasn't been told yet. From now on it has. */
export function takeLoss(owner: string): boolean {
  const isNoted = readDeviceItem(KEY + owner) !== null;
  if (isNoted) writeDeviceItem(KEY + owner, null);
  return isNoted;
}
