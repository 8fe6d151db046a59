import { isBrowserOffline, isRefusal } from "@/data/device/failure-kinds";
import { listOutbox, type OutboxEntry } from "@/data/device/outbox";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { now } from "@/platform/clock";
import { createValueStore } from "@/platform/value-store";
import { recallArrivals } from "../changes/record-ids";
import { referencedIds } from "../queue/entry-links";
import { COOLDOWN_MS, isCoolingDown } from "../queue/outbox-order";
import { rowOf } from "../queue/shown-entries";
import { arrived, bodyOf, findCreatedRecord } from "./send-entry";

// A move downloads the server's records to the phone. Unanswered writes may be among them, and the queue would
// duplicate them.

/** Whether a move waits for unanswered requests that may still arrive. */
export const isAwaitingUnanswered = createValueStore(false);

/** Resolves when no unanswered request can arrive any more. */
async function cooldownsEnded(entries: readonly OutboxEntry[]): Promise<void> {
  const until = Math.max(0, ...entries.map(({ notes }) => notes?.restUntil ?? 0));
  if (isBrowserOffline() || !isCoolingDown(until, COOLDOWN_MS)) return;
  isAwaitingUnanswered.set(true);
  await new Promise((done) => setTimeout(done, until - now()));
  isAwaitingUnanswered.set(false);
}

/**
 * Looks up unanswered writes on the server, as a retry would, and removes those that have arrived from the queue. Call
 * it with both lanes locked.
 */
export async function settleUnanswered(): Promise<void> {
  if (isLocalStorageMode()) return;
  await cooldownsEnded(await listOutbox());
  await recallArrivals();
  // Read again after waiting up to a minute: a photo deleted meanwhile must not be moved.
  const entries = await listOutbox();
  const ids = new Set(entries.map(({ id }) => id));
  const since = now();
  for (const entry of entries) {
    const row = rowOf(entry);
    if (!row) continue;
    const created = await findCreatedRecord(entry, row, since);
    if (created) await arrived(entry, row, created);
    // Deletes photos now: after the move, a deletion would only reach the copy left on the server.
    const body = bodyOf(entry);
    if (!row.deletes || row.device || referencedIds(body, ids).length > 0) continue;
    try {
      await arrived(entry, row, await row.send(body, { owner: entry.ownerId }));
    } catch (error) {
      // A refused deletion must not block the move: the photo is moved, too.
      if (!isRefusal(error)) throw error;
    }
  }
}
