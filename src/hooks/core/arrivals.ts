import { syncedServerIds } from "@/data/device/outbox";
import type { Waiting } from "./outbox-row";

// A new record that is sent twice stands on the server twice. So before its first try an entry notes the ids in the
// list: when no answer comes, an equal record with another id is the one that this try has made.

interface Stored {
  id?: string;
  createdAt?: string | null;
}

// Which record belongs to which entry, by the record's id: of two equal coffees each has its own.
const owners = new Map<string, string>();
const records = new Map<string, string>();

export function noteArrival(recordId: string, entryId: string): void {
  owners.set(recordId, entryId);
  if (recordId !== entryId) records.set(entryId, recordId);
}

/** Brings back what earlier runs of the app have noted. */
export async function recallArrivals(): Promise<void> {
  for (const [entryId, recordId] of await syncedServerIds()) noteArrival(recordId, entryId);
}

/** The record that an entry has become; undefined until it has arrived. */
export const recordOfEntry = (entryId: string): string | undefined => records.get(entryId);

/** The entry that a record came from; a record known from elsewhere has only its own id. */
export const entryOfRecord = (recordId: string): string => owners.get(recordId) ?? recordId;

/** Finds a record by any id that it bore or will bear: an entry and the row that was made of it are one. */
export const isRecord =
  (id: string) =>
  (record: Stored): boolean =>
    record.id !== undefined && lastIdOf(record.id) === lastIdOf(id);

const lastIdOf = (id: string): string => recordOfEntry(id) ?? id;

/** An entry that was refused has no record after all. */
export function forgetArrival(entryId: string): void {
  records.delete(entryId);
  for (const [recordId, owner] of owners) if (owner === entryId) owners.delete(recordId);
}

/** The record that an earlier try of this entry has made, if there is one. From now on it is this entry's. */
export function findArrived<Item extends Stored>(
  list: readonly Item[],
  entry: Pick<Waiting, "id" | "notes">,
  isSame: (record: Item) => boolean,
): Item | undefined {
  const found = findLikely(list, entry, isSame);
  if (found?.id) noteArrival(found.id, entry.id);
  return found;
}

/** The same for a list that only shows it. */
export function findLikely<Item extends Stored>(
  list: readonly Item[],
  { id, notes }: Pick<Waiting, "id" | "notes">,
  isSame: (record: Item) => boolean,
): Item | undefined {
  // An entry that has its record already keeps it, or it would take that of an equal entry too.
  const known = list.find((record) => record.id && owners.get(record.id) === id);
  if (known || !notes?.tried) return known;
  const { knownIds, youngerThan } = notes;
  // A saved list may still have what stood in for an equal record, under the name of its entry.
  const isFree = ({ id }: Item) => Boolean(id && !owners.has(id) && !records.has(id));
  const isNew = ({ id = "", createdAt }: Item) =>
    knownIds ? !knownIds.includes(id) : Boolean(youngerThan && createdAt && createdAt > youngerThan);
  // Of two equal coffees both answers may be lost. The second may have noted the first one's record as known, so the
  // first takes the oldest and leaves the younger one to the second.
  const [found] = list
    .filter((record) => isFree(record) && isNew(record) && isSame(record))
    .sort((a, b) => (a.createdAt ?? "").localeCompare(b.createdAt ?? ""));
  return found;
}

/** A list with the new record at its head, unless what was read holds it already. */
export function withNew<Item extends Stored>(
  list: Item[],
  shown: Item,
  entry: Waiting,
  isSame: (record: Item) => boolean,
): Item[] {
  noteArrival(entry.id, entry.id);
  return findArrived(list, entry, isSame) ? list : [shown, ...list];
}

/** The server's record takes the place of what stood in for it. */
export const withSaved = <Item extends Stored>(list: Item[], id: string, saved: Item | null): Item[] =>
  saved?.id ? list.map((record) => (record.id === id ? saved : record)) : list;
