import { getLocalDataOwner, requireLocalDataOwner } from "@/data/device/data-owner";
import {
  enqueueTogether,
  type NewEntry,
  type OutboxEntry,
  removeOutbox,
  rewriteOutbox,
} from "@/data/device/outbox";
import { changeRecords } from "@/data/device/records";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { isoNow } from "@/platform/clock";
import { randomId } from "@/platform/random";
import { changesOn } from "./cache/optimistic-updates";
import type { OutboxRow } from "./changes/outbox-row";
import { OUTBOX, type OutboxBody, type SendableType } from "./changes/outbox-table";
import { noteArrival, recordOfEntry } from "./changes/record-ids";
import { withIdsReplaced } from "./queue/entry-links";
import { queuedResult, settleAsQueued } from "./queue/first-tries";
import { holdBackDuring } from "./queue/outbox-order";
import { tellRefusal } from "./queue/refusal-notices";
import { dropEntry } from "./queue/rollback";
import {
  changeShown,
  connectedCache,
  invalidateAfter,
  isDeviceWriteWaiting,
  rollBackShown,
  rowOf,
  runsOnDevice,
  showEntry,
  waitingEntryOf,
} from "./queue/shown-entries";
import { requestOf } from "./sending/request-of";
import { sendAndWait } from "./sending/sender";

export interface WaitingWriteOptions {
  /** The id for the queue entry, if the caller has stored one beforehand. */
  entryId?: string;
  /** Called with the entry's id as soon as it is stored. */
  onStored?: (entryId: string) => void;
}

/**
 * Performs a write that also works offline: on the phone in device-only mode, else through the queue. Resolves with the
 * server's reply, or with a `QueuedWriteResult` if it was saved offline; a refusal is thrown.
 *
 *     export const useLogSupplement = () =>
 *       useWrite({ write: (taken: SupplementIntake) => mutateWithOutbox("nutrition.logSupplement", taken) });
 */
export async function mutateWithOutbox<Type extends SendableType>(
  type: Type,
  body: OutboxBody<Type>,
  { entryId, onStored }: WaitingWriteOptions = {},
): Promise<unknown> {
  const row = OUTBOX[type] as unknown as OutboxRow<OutboxBody<Type>>;
  if (row.device && canSkipQueue()) return performOnDevice(type, body);
  const [entry] = await storeAndShow([{ id: entryId, type, body }]);
  if (!entry) return null;
  onStored?.(entry.id);
  return sendAndWait(entry);
}

/**
 * The same for a write whose data aren't complete yet. It is stored and shown at once, and sent when `whole` resolves
 * with the full body; if the app is closed before, it is sent as stored. If `whole` rejects, it is rolled back.
 */
export async function mutateOnceWhole<Type extends SendableType>(
  type: Type,
  body: OutboxBody<Type>,
  whole: Promise<OutboxBody<Type>>,
  id = randomId("outbox"),
): Promise<unknown> {
  // It may reject while the entry is still being stored.
  whole.catch(() => undefined);
  const entry = await holdBackDuring(id, async () => {
    const [stored] = await storeAndShow([{ id, type, body }]);
    const completed = await whole.catch(async (error) => {
      await dropEntry(id);
      throw error;
    });
    const next = { ...stored, body: completed } as OutboxEntry;
    // If the phone is full, it is sent as stored.
    await rewriteOutbox([next]).then(
      () => changeShown(next),
      () => undefined,
    );
    return next;
  });
  if (entry.ownerId === getLocalDataOwner()) return sendAndWait(entry);
  await settleAsQueued(id);
  return queuedResult(id);
}

/** Optimistic: writes show before they are stored, which takes a while on a busy phone. */
async function storeAndShow(writes: readonly NewEntry[]): Promise<OutboxEntry[]> {
  const shown: string[] = [];
  const onMade = (made: OutboxEntry) => {
    shown.push(made.id);
    showEntry(made);
  };
  const named = writes.map((write) => ({ ...write, body: withIdsReplaced(write.body, waitingEntryOf) }));
  return enqueueTogether(named, { awaited: true, onMade }).catch((error) => {
    for (const id of shown) rollBackShown(id);
    throw error;
  });
}

/** One part of a change: a write, its id for references from other parts, and the ids it must follow. */
export type PartOfChange = {
  [Type in SendableType]: { id?: string; type: Type; body: OutboxBody<Type>; after?: readonly string[] };
}[SendableType];

/**
 * A change in several parts that belong together, dependencies first. They are stored atomically, since the app may be
 * closed at any moment. Each resolves as if it were sent alone. A refusal is thrown, and the parts that depend on it
 * are dropped.
 */
export async function mutateTogether(parts: readonly PartOfChange[]): Promise<unknown[]> {
  const entries = await storeAndShow(parts);
  const outcomes = await Promise.allSettled(entries.map(sendAndWait));
  const done = entries.filter((_, index) => outcomes[index]?.status === "fulfilled");
  const isStoredHere = done.some(runsOnDevice);
  const deletions = done.filter((entry) => rowOf(entry)?.deletes).map(({ id }) => id);
  for (const [index, outcome] of outcomes.entries()) {
    if (outcome.status === "fulfilled") continue;
    const entry = entries[index];
    const row = entry && rowOf(entry);
    // Parts already performed on this phone stay, and so do earlier deletions: only the rest has failed.
    const staysDone = isStoredHere || entry?.after?.some((id) => deletions.includes(id));
    if (!staysDone || !row) throw outcome.reason;
    // Deferred: the caller first reports that the rest is saved, and a notice replaces the one before.
    setTimeout(() => tellRefusal(entry, row, outcome.reason));
  }
  return outcomes.map((outcome) => (outcome.status === "fulfilled" ? outcome.value : null));
}

/**
 * Whether a write may skip the queue and go straight to this device's records. During a move, or with older writes
 * pending, it would be overwritten, and has to be queued.
 */
const canSkipQueue = (): boolean => isLocalStorageMode() && !readStorageMove() && !isDeviceWriteWaiting();

/** Performs a write on this device, without the queue but with its optimistic update. */
async function performOnDevice<Type extends SendableType>(
  type: Type,
  body: OutboxBody<Type>,
): Promise<unknown> {
  const row = OUTBOX[type] as unknown as OutboxRow<OutboxBody<Type>>;
  const standIn: OutboxEntry = {
    id: randomId("local"),
    ownerId: requireLocalDataOwner(),
    type,
    body,
    createdAt: isoNow(),
  };
  // Ids are resolved inside the mutex, since a record that the body refers to may only just have been stored.
  const job = () =>
    changeRecords(async () => {
      const send = await requestOf(row, withIdsReplaced(body, recordOfEntry), {});
      const answer = await send();
      const storedId = row.createdId?.(answer);
      if (storedId) noteArrival(storedId, standIn.id);
      return answer;
    });
  const cache = connectedCache();
  if (!cache) return job();
  const answer = await changesOn(cache).during(
    (editor) => row.patch?.(editor, body, standIn),
    job,
    (editor, saved) => row.saved?.(editor, saved, body, standIn),
  );
  // It was never queued, but is noted as arrived, since the persisted cache lacks it as well.
  await removeOutbox(standIn.id, { serverId: row.createdId?.(answer as never), arrived: standIn }).catch(
    () => undefined,
  );
  void invalidateAfter([standIn]);
  return answer;
}
