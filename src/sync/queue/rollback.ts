import {
  enqueueTogether,
  listOutbox,
  type OutboxEntry,
  removeOutbox,
  rewriteOutbox,
} from "@/data/device/outbox";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { WithNewLogs } from "../changes/outbox-row";
import { forgetArrival } from "../changes/record-ids";
import { dependencyIds, referencedIds, withDependents, withIdsReplaced, withReferrers } from "./entry-links";
import { endFirstTry } from "./first-tries";
import { tellPhotoStays, tellRefusal } from "./refusal-notices";
import { changeShown, rollBackShown, rowOf, showWaiting } from "./shown-entries";

// Entries that leave the queue without having arrived, and their optimistic updates with them: they were refused
// (`rollBack`), or are obsolete (`dropEntry`). Their dependents may have to go, too.

/**
 * The body that remains of an entry without the record of this id; null if the entry goes with it. A photo moves to the
 * record's replacement (`replacement`), if there is one.
 */
function bodyWithout(id: string, entry: OutboxEntry, replacement?: string): unknown {
  if (referencedIds(entry.body, new Set([id])).length === 0) return entry.body;
  const row = rowOf(entry);
  if (replacement && row?.photo)
    return withIdsReplaced(entry.body, (named) => (named === id ? replacement : null));
  return row?.without?.(entry.body, id) ?? null;
}

/**
 * Whether a new record needn't be sent because its deletion is queued, too. It is still sent if it has a photo, or if
 * the deletion depends on something else, like the meal that replaces it: if that were refused, the deletion would be
 * dropped, and the record has to exist.
 */
export function isDeletedUnsent(id: string, entries: readonly OutboxEntry[]): boolean {
  const others = entries.filter((other) => other.id !== id);
  const deletion = others.find((other) => rowOf(other)?.deletes && (other.body as { id?: string }).id === id);
  if (!deletion) return false;
  const goes = (other: OutboxEntry) => bodyWithout(id, other) === null;
  const hasPhoto = others.some((other) => rowOf(other)?.kept && goes(other));
  const staying = new Set(others.filter((other) => !goes(other)).map((other) => other.id));
  return !hasPhoto && dependencyIds(deletion, staying).length === 0;
}

/** Keeps the pictures of entries that won't be sent any more on this device. */
async function keepPictures(entries: readonly OutboxEntry[]): Promise<void> {
  for (const entry of entries) await rowOf(entry)?.kept?.keepHere(entry.body);
}

/** Removes entries from the queue and rolls back their optimistic updates. The reason is reported if `isNews`. */
async function remove(
  entries: readonly OutboxEntry[],
  reason: unknown,
  isNews: (entry: OutboxEntry) => boolean,
): Promise<void> {
  await removeOutbox(entries.map(({ id }) => id));
  for (const entry of entries) {
    rollBackShown(entry.id);
    forgetArrival(entry.id);
    const first = endFirstTry(entry.id);
    const row = rowOf(entry);
    if (!isNews(entry)) first?.settle(null);
    else if (first && !first.countsAsSaved) first.refuse(reason);
    else if (row?.kept) tellPhotoStays(entry);
    else if (first && row) tellRefusal(entry, row, reason);
  }
}

/** The meals that were logged in the same change as an entry. */
const newLogsOf = ({ body }: OutboxEntry): string[] => (body as WithNewLogs | undefined)?.newLogs ?? [];

/** No notice for deletions of unsent records, and only one for a change in several parts. */
const followsInSilence = (entry: OutboxEntry): boolean =>
  Boolean(rowOf(entry)?.deletes || entry.after || newLogsOf(entry).length > 0);

/** Drops an entry that was never sent or accepted. Entries that refer to it keep the rest of their work. */
export async function dropEntry(id: string, replacement?: string): Promise<void> {
  const changed = (await listOutbox()).flatMap((entry) => {
    const body = bodyWithout(id, entry, replacement);
    return body === null || body === entry.body ? [] : { ...entry, body };
  });
  await rewriteOutbox(changed);
  for (const entry of changed) changeShown(entry);
  const gone = withReferrers(id, await listOutbox());
  const others = gone.filter((entry) => entry.id !== id);
  await keepPictures(others);
  const isLeftPhoto = (one: OutboxEntry) => others.includes(one) && rowOf(one)?.kept !== undefined;
  await remove(gone, null, (one) => isLeftPhoto(one) && !followsInSilence(one));
}

/** Rolls back a refused entry with all its dependents; returns how many entries that were. */
export async function rollBack(id: string, reason: unknown): Promise<number> {
  const queue = await listOutbox();
  const dependents = withDependents(id, queue);
  const newLogs = dependents.flatMap(newLogsOf);
  const isOfOneChange = (entry: OutboxEntry) => newLogsOf(entry).some((log) => newLogs.includes(log));
  const gone = queue.filter((one) => dependents.includes(one) || isOfOneChange(one));
  await keepPictures(gone);
  await remove(gone, reason, (one) => one.id === id || !followsInSilence(one));
  const orphans = newLogs.filter((log) => gone.every((one) => one.id !== log));
  // A corrected meal that this phone has stored by itself stays: the one that it replaces may be deleted by now.
  if (orphans.length > 0 && !isLocalStorageMode()) await deleteLogs(orphans);
  return gone.length;
}

/** Deletes meals that were logged as a part of a refused change. */
async function deleteLogs(ids: readonly string[]): Promise<void> {
  const type = "nutrition.deleteLog";
  showWaiting(await enqueueTogether([...new Set(ids)].map((id) => ({ type, body: { id } }))));
}
