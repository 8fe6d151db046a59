import { isBrowserOffline, isRefusal } from "@/data/device/failure-kinds";
import { listOutbox, type OutboxEntry } from "@/data/device/outbox";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { now } from "@/platform/clock";
import { createValueStore } from "@/platform/value-store";
import { recallArrivals } from "./arrivals";
import { namedIn } from "./entry-links";
import { arrived, bodyOf, findItself } from "./one-try";
import { isResting, REST_MS } from "./outbox-order";
import { rowOf } from "./shown-entries";

// A move takes the server's records to the phone. What went out without an answer may be among them, and would come a
// second time with the queue.

/** Whether a move of the data waits for tries that may still arrive. */
export const areTriesUnderWay = createValueStore(false);

/** Settles when no try can arrive any more whose answer got lost. */
async function restsEnded(entries: readonly OutboxEntry[]): Promise<void> {
  const until = Math.max(0, ...entries.map(({ notes }) => notes?.restUntil ?? 0));
  if (isBrowserOffline() || !isResting(until, REST_MS)) return;
  areTriesUnderWay.set(true);
  await new Promise((done) => setTimeout(done, until - now()));
  areTriesUnderWay.set(false);
}

/**
 * Looks up on the server whatever went out without an answer, as its next try would do: what has arrived leaves the
 * queue. To be called with both roads closed.
 */
export async function settleUnanswered(): Promise<void> {
  if (isLocalStorageMode()) return;
  await restsEnded(await listOutbox());
  await recallArrivals();
  // That may have taken a minute, in which somebody has gone on: a photo deleted since must not come along.
  const entries = await listOutbox();
  const ids = new Set(entries.map(({ id }) => id));
  const since = now();
  for (const entry of entries) {
    const row = rowOf(entry);
    if (!row) continue;
    const itself = await findItself(entry, row, since);
    if (itself) await arrived(entry, row, itself);
    // A deleted photo would come along, and the phone could only delete the copy that it leaves behind.
    const body = bodyOf(entry);
    if (!row.deletes || row.device || namedIn(body, ids).length > 0) continue;
    try {
      await arrived(entry, row, await row.send(body, { owner: entry.ownerId }));
    } catch (error) {
      // What the server refuses to delete comes along all the same, or nothing would ever move.
      if (!isRefusal(error)) throw error;
    }
  }
}
