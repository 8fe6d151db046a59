import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { getLocalDataOwner } from "@/data/device/data-owner";
import type { OutboxEntry, OutboxNotes } from "@/data/device/outbox";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { KeyPattern } from "../cache/key-match";
import { type CacheEditor, type Change, changesOn, valueWith } from "../cache/optimistic-updates";
import { refresh } from "../cache/refresh";
import type { OutboxRow } from "../changes/outbox-row";
import { OUTBOX } from "../changes/outbox-table";
import { entryOfRecord } from "../changes/record-ids";

// Optimistic updates of queued entries: they lie on the query cache until the entry has left the queue.

let client: QueryClient | null = null;
const shown = new Map<string, { change: Change; entry: OutboxEntry }>();

export function showEntriesOn(to: QueryClient): void {
  client = to;
  // When Android recreates the activity, the app goes on with a new cache, on which nothing shows yet.
  for (const { change, entry } of shown.values())
    shown.set(entry.id, { change: changesOn(to).apply(editOf(entry), change), entry });
}

export const connectedCache = (): QueryClient | null => client;

/** The row of an entry; undefined for a type that only a newer version of the app knows. */
export const rowOf = ({ type }: Pick<OutboxEntry, "type">): OutboxRow<unknown> | undefined =>
  (OUTBOX as Partial<Record<string, unknown>>)[type] as OutboxRow<unknown> | undefined;

export const conflictKeysOf = (entry: OutboxEntry): string[] => rowOf(entry)?.conflictKeys(entry.body) ?? [];

const editOf = (entry: OutboxEntry) => (cache: CacheEditor) =>
  rowOf(entry)?.patch?.(cache, entry.body, entry);

/**
 * The pending entry of a record, by its own id or by the server's: after a lost response, the server's record may
 * already show. Changes to it have to refer to the entry, or a retry would restore the old state.
 */
export function waitingEntryOf(recordId: string): string | null {
  const entryId = entryOfRecord(recordId);
  return shown.has(entryId) ? entryId : null;
}

/** Whether this device performs an entry by itself, in device-only mode. */
export const runsOnDevice = (entry: OutboxEntry): boolean =>
  isLocalStorageMode() && rowOf(entry)?.device !== undefined;

/** Whether an entry is pending that could be performed on this device, photos aside. */
export const isDeviceWriteWaiting = (): boolean =>
  [...shown.values()].some(({ entry }) => rowOf(entry)?.device && !rowOf(entry)?.photo);

/** Applies the optimistic update of a new entry. */
export function showEntry(entry: OutboxEntry): void {
  if (client) shown.set(entry.id, { change: changesOn(client).apply(editOf(entry)), entry });
}

/** Updates a shown entry after its body has changed: a record it refers to is gone, or a correction was merged. */
export function changeShown(entry: OutboxEntry): void {
  const one = shown.get(entry.id);
  if (!client || !one) return;
  shown.set(entry.id, { ...one, entry });
  changesOn(client).replace(one.change, editOf(entry));
}

/** Applies the optimistic updates of the signed-in account's queued entries. */
export function showWaiting(entries: readonly OutboxEntry[]): void {
  const hidden = entries.filter(({ id, ownerId }) => !shown.has(id) && ownerId === getLocalDataOwner());
  if (!client || hidden.length === 0) return;
  const changes = changesOn(client).applyWaiting(hidden.map(editOf));
  hidden.forEach((entry, index) => {
    const change = changes[index];
    if (change) shown.set(entry.id, { change, entry });
  });
}

/** An entry is no longer in flight: data fetched meanwhile show beneath its change. */
export function setShownWaiting(id: string): void {
  const one = shown.get(id);
  if (client && one) changesOn(client).setWaiting(one.change, true);
}

/** The sender's notes also tell whether a list fetched later already holds the record. */
export function noteOnShown(id: string, notes: OutboxNotes): void {
  const one = shown.get(id);
  if (one) one.entry.notes = { ...one.entry.notes, ...notes };
}

/** Commits the optimistic update of an entry that has arrived, with what the response adds. */
export function commitShown(id: string, answer: unknown): void {
  const one = shown.get(id);
  if (!client || !one) return;
  const { change, entry } = one;
  changesOn(client).commit(change, (cache) => rowOf(entry)?.saved?.(cache, answer, entry.body, entry));
}

/** Applies entries that have arrived since to a persisted value, which may already hold some of them. */
export const withArrived = (entries: readonly OutboxEntry[], value: unknown, key: QueryKey): unknown =>
  valueWith(entries.map(editOf), value, key);

/** Rolls back what still shows of an entry that has left the queue. */
export function rollBackShown(id: string): void {
  const one = shown.get(id);
  shown.delete(id);
  if (client && one) changesOn(client).rollBack(one.change);
}

export const forgetShown = (): void => shown.clear();

function patternsOf(write: OutboxEntry): readonly KeyPattern[] {
  const after = rowOf(write)?.refresh ?? [];
  return typeof after === "function" ? after(write.body) : after;
}

/** Invalidates what writes have changed, each query once. */
export async function invalidateAfter(writes: readonly OutboxEntry[]): Promise<void> {
  const patterns = writes.flatMap(patternsOf);
  if (client && patterns.length > 0) await refresh(client, patterns).catch(() => undefined);
}

/** Batches writes: what they make stale is refetched once, at the end. */
export const batchRefetches = <Result>(job: () => Promise<Result>): Promise<Result> =>
  client ? changesOn(client).batchRefetches(job) : job();
