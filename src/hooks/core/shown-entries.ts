import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { getLocalDataOwner } from "@/data/device/data-owner";
import type { OutboxEntry, OutboxNotes } from "@/data/device/outbox";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { entryOfRecord } from "./arrivals";
import { type CacheEditor, type Change, changesOn, valueWith } from "./changes";
import type { KeyPattern } from "./key-match";
import { OUTBOX } from "./outbox";
import type { OutboxRow } from "./outbox-row";
import { refresh } from "./refresh";

// What stands in the queue shows on the cache until it has left the queue.

let client: QueryClient | null = null;
const shown = new Map<string, { change: Change; entry: OutboxEntry }>();

/** Says on which cache entries show. */
export function showEntriesOn(to: QueryClient): void {
  client = to;
}

export const shownOn = (): QueryClient | null => client;

/** The row of an entry; undefined for a type that only a newer version of the app knows. */
export const rowOf = ({ type }: Pick<OutboxEntry, "type">): OutboxRow<unknown> | undefined =>
  (OUTBOX as Partial<Record<string, unknown>>)[type] as OutboxRow<unknown> | undefined;

/** The things that an entry changes. */
export const changedBy = (entry: OutboxEntry): string[] => rowOf(entry)?.things(entry.body) ?? [];

const editOf = (entry: OutboxEntry) => (cache: CacheEditor) =>
  rowOf(entry)?.patch?.(cache, entry.body, entry);

/**
 * The entry that a record still waits in, by its own id or by the server's: after a lost answer the server's row may
 * show already. What changes such a record has to name the entry, or the next try would bring it back as it was.
 */
export function waitingEntryOf(recordId: string): string | null {
  const entryId = entryOfRecord(recordId);
  return shown.has(entryId) ? entryId : null;
}

/** Whether this device carries an entry out by itself, for those who keep their data here. */
export const isDoneHere = (entry: OutboxEntry): boolean =>
  isLocalStorageMode() && rowOf(entry)?.device !== undefined;

/** Whether something waits that this device carries out for those who keep their data here. */
export const isDeviceWriteWaiting = (): boolean =>
  [...shown.values()].some(({ entry }) => rowOf(entry)?.device && !rowOf(entry)?.photo);

/** Shows a write that is on its way to the server. */
export function showEntry(entry: OutboxEntry): void {
  if (client) shown.set(entry.id, { change: changesOn(client).lay(editOf(entry)), entry });
}

/** An entry asks for something else from now on: a record that it named has gone, or its own was corrected. */
export function changeShown(entry: OutboxEntry): void {
  const one = shown.get(entry.id);
  if (!client || !one) return;
  shown.set(entry.id, { ...one, entry });
  changesOn(client).replace(one.change, editOf(entry));
}

/** Shows what waits for the signed-in account. */
export function showWaiting(entries: readonly OutboxEntry[]): void {
  const hidden = entries.filter(({ id, ownerId }) => !shown.has(id) && ownerId === getLocalDataOwner());
  if (!client || hidden.length === 0) return;
  const changes = changesOn(client).layWaiting(hidden.map(editOf));
  hidden.forEach((entry, index) => {
    const change = changes[index];
    if (change) shown.set(entry.id, { change, entry });
  });
}

/** An entry waits from now on: what is read meanwhile shows beneath it. */
export function setShownWaiting(id: string): void {
  const one = shown.get(id);
  if (client && one) changesOn(client).setWaiting(one.change, true);
}

/** What the sender notes of an entry also tells whether a list that is read later holds it already. */
export function noteOnShown(id: string, notes: OutboxNotes): void {
  const one = shown.get(id);
  if (one) one.entry.notes = { ...one.entry.notes, ...notes };
}

/** An entry has arrived: what shows is true now, with what the server's answer adds. */
export function keepShown(id: string, answer: unknown): void {
  const one = shown.get(id);
  if (!client || !one) return;
  const { change, entry } = one;
  changesOn(client).keep(change, (cache) => rowOf(entry)?.saved?.(cache, answer, entry.body, entry));
}

/** A saved reading with what has arrived since. It may hold some of that already. */
export const withArrived = (entries: readonly OutboxEntry[], value: unknown, key: QueryKey): unknown =>
  valueWith(entries.map(editOf), value, key);

/** An entry has left the queue. What is still shown of it goes. */
export function takeBackShown(id: string): void {
  const one = shown.get(id);
  shown.delete(id);
  if (client && one) changesOn(client).takeBack(one.change);
}

export const forgetShown = (): void => shown.clear();

function patternsOf(write: OutboxEntry): readonly KeyPattern[] {
  const after = rowOf(write)?.refresh ?? [];
  return typeof after === "function" ? after(write.body) : after;
}

/** Reads again what writes have changed, each entry once. */
export async function readAgainAfter(writes: readonly OutboxEntry[]): Promise<void> {
  const patterns = writes.flatMap(patternsOf);
  if (client && patterns.length > 0) await refresh(client, patterns).catch(() => undefined);
}

/** A series of writes: what it makes stale is read again once, at its end. */
export const duringSeries = <Result>(job: () => Promise<Result>): Promise<Result> =>
  client ? changesOn(client).duringSeries(job) : job();
