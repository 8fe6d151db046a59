import { emitAppEvent } from "@/platform/events";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { getLocalDataOwner } from "./data-owner";

// Whose data a damaged file may have taken. Each of them reads so once, when they are there.

export const LOSS_NOTED = "korvane:loss-noted";
const KEY = "korvane.mayMissData.";

/** Where nothing tells any more whose they were, they were most likely those of whoever is here. */
export function noteLoss(owners: readonly string[] | null): void {
  for (const owner of owners ?? [getLocalDataOwner()]) if (owner) writeDeviceItem(KEY + owner, "yes");
  emitAppEvent(LOSS_NOTED);
}

/** Whether an account may miss something and hasn't been told yet. From now on it has. */
export function takeLoss(owner: string): boolean {
  const isNoted = readDeviceItem(KEY + owner) !== null;
  if (isNoted) writeDeviceItem(KEY + owner, null);
  return isNoted;
}
