import { syncedServerIds } from "@/data/device/outbox";
import type { QueuedEntry } from "./outbox-row";

// Creating a record isn't idempotent on the server. So an entry notes the listed ids before its first try: after a lost
// response, an equal record with a new id is the one that this try has created.

interface Stored {
  id?: string;
  createdAt?: string | null;
}

// Which record belongs to which entry: each of two equal coffees has its own.
const entryIdByRecord = new Map<string, string>();
const recordIdByEntry = new Map<string, string>();

export function noteArrival(recordId: string, entryId: string): void {
  entryIdByRecord.set(recordId, entryId);
  if (recordId !== entryId) recordIdByEntry.set(entryId, recordId);
}

/** Restores what earlier runs of the app have noted. */
export async function recallArrivals(): Promise<void> {
  for (const [entryId, recordId] of await syncedServerIds()) noteArrival(recordId, entryId);
}

/** The record that an entry has become; undefined until it has arrived. */
export const recordOfEntry = (entryId: string): string | undefined => recordIdByEntry.get(entryId);

/** The entry that a record came from; a record known from elsewhere has only its own id. */
export const entryOfRecord = (recordId: string): string => entryIdByRecord.get(recordId) ?? recordId;

/** Matches a record by any of its ids, the entry's or the server's. */
export const isRecord =
  (id: string) =>
  (record: Stored): boolean =>
    record.id !== undefined && lastIdOf(record.id) === lastIdOf(id);

const lastIdOf = (id: string): string => recordOfEntry(id) ?? id;

/** An entry that was refused has no record after all. */
export function forgetArrival(entryId: string): void {
  recordIdByEntry.delete(entryId);
  for (const [recordId, owner] of entryIdByRecord) if (owner === entryId) entryIdByRecord.delete(recordId);
}

/** Finds the record that an earlier try of this entry has created, and assigns it to the entry. */
export function findArrived<Item extends Stored>(
  list: readonly Item[],
  entry: Pick<QueuedEntry, "id" | "notes">,
  isSame: (record: Item) => boolean,
): Item | undefined {
  const found = findLikely(list, entry, isSame);
  if (found?.id) noteArrival(found.id, entry.id);
  return found;
}

/** The same without assigning it, for lists that only show it. */
export function findLikely<Item extends Stored>(
  list: readonly Item[],
  { id, notes }: Pick<QueuedEntry, "id" | "notes">,
  isSame: (record: Item) => boolean,
): Item | undefined {
  // An entry that has its record already keeps it, or it would take that of an equal entry too.
  const known = list.find((record) => record.id && entryIdByRecord.get(record.id) === id);
  if (known || !notes?.tried) return known;
  const { knownIds, youngerThan } = notes;
  // A persisted list may still hold the placeholder of an equal record, under its entry's id.
  const isFree = ({ id }: Item) => Boolean(id && !entryIdByRecord.has(id) && !recordIdByEntry.has(id));
  const isNew = ({ id = "", createdAt }: Item) =>
    knownIds ? !knownIds.includes(id) : Boolean(youngerThan && createdAt && createdAt > youngerThan);
  // The responses for two equal coffees may both be lost. The second may have noted the first one's record as known, so
  // the first takes the oldest match and leaves the newer one to the second.
  const [found] = list
    .filter((record) => isFree(record) && isNew(record) && isSame(record))
    .sort((a, b) => (a.createdAt ?? "").localeCompare(b.createdAt ?? ""));
  return found;
}

/** Prepends the optimistic record, unless the fetched list already has it. */
export function withOptimistic<Item extends Stored>(
  list: Item[],
  shown: Item,
  entry: QueuedEntry,
  isSame: (record: Item) => boolean,
): Item[] {
  noteArrival(entry.id, entry.id);
  return findArrived(list, entry, isSame) ? list : [shown, ...list];
}

/** Replaces the optimistic placeholder by the server's record. */
export const withServerRecord = <Item extends Stored>(
  list: Item[],
  id: string,
  saved: Item | null,
): Item[] => (saved?.id ? list.map((record) => (record.id === id ? saved : record)) : list);
