import { bumpOutboxAttempts, listOutbox, type OutboxEntry, rewriteOutbox } from "@/data/device/outbox";
import { withAllThatNeed } from "./entry-links";
import { isFirstTry } from "./first-tries";
import { letGo } from "./removals";
import { changedBy, changeShown, rowOf } from "./shown-entries";

// What had to wait before the server refused it stays in the queue. It is tried again, until something newer says what
// is right: a correction, which it takes over, or a later change of the same things, which takes its place.

/** After so many refusals an entry waits until somebody asks for it. */
const TRIES = 3;

/** The corrections of a new record that it hasn't taken over yet, the oldest first. */
function correctionsOf({ id, notes }: OutboxEntry, entries: readonly OutboxEntry[]): OutboxEntry[] {
  const all = entries.filter((one) => rowOf(one)?.corrects && (one.body as { id?: string }).id === id);
  return all.slice(all.findIndex((one) => one.id === notes?.correctedBy) + 1);
}

/** Whether a refused entry stays for good: for its correction, or because it is too much work to be taken back. */
const isWorthKeeping = async (entry: OutboxEntry): Promise<boolean> =>
  rowOf(entry)?.staysWhenRefused === true || correctionsOf(entry, await listOutbox()).length > 0;

/** Counts a refusal, and answers whether the entry stays in the queue all the same. */
export async function staysThoughRefused(entry: OutboxEntry, force: boolean): Promise<boolean> {
  // The picture stays on the phone.
  if (rowOf(entry)?.kept) return false;
  // Whoever has just made it hears that it wasn't taken.
  if (isFirstTry(entry.id) && !(await isWorthKeeping(entry))) return false;
  const tries = await bumpOutboxAttempts(entry.id);
  return !(force && tries > TRIES) || isWorthKeeping(entry);
}

/** What a newer entry has to change to take the place of this one. */
const toOutdate = (entry: OutboxEntry): string[] =>
  rowOf(entry)?.outdatedBy?.(entry.body) ?? changedBy(entry);

/**
 * What only "Sync now" tries: entries that were refused too often, and those that need them. But one of these that changes
 * several things holds up what is newer: that may take the place of a part of it, and the rest would bring back the old.
 */
export function leftAmong(entries: readonly OutboxEntry[]): ReadonlySet<string> {
  const refused = entries.filter(({ attempts = 0 }) => attempts >= TRIES);
  const needing = refused.flatMap(({ id }) => withAllThatNeed(id, entries));
  const single = needing.filter((entry) => toOutdate(entry).length === 1);
  return new Set([...refused, ...single].map(({ id }) => id));
}

/** Whether nothing is left to do of an older change once this one has arrived. */
function isOutdatedBy(newer: OutboxEntry, older: OutboxEntry): boolean {
  const before = toOutdate(older);
  const now = changedBy(newer);
  const isCovered = (thing: string) => now.includes(thing);
  return rowOf(newer)?.deletes ? before.some(isCovered) : before.length > 0 && before.every(isCovered);
}

/**
 * What was refused too often leaves the queue in silence once something newer has taken its place, or "Sync now" could
 * bring it back.
 */
export async function dropOutdated(newer: OutboxEntry): Promise<void> {
  const queue = await listOutbox();
  const at = queue.findIndex(({ id }) => id === newer.id);
  const left = leftAmong(queue);
  for (const one of queue.slice(0, Math.max(0, at)))
    if (left.has(one.id) && isOutdatedBy(newer, one)) await letGo(one.id, newer.id);
}

/** A new record that was refused, with the next correction in it; null if there is none. */
function asCorrected(entry: OutboxEntry, entries: readonly OutboxEntry[]): OutboxEntry | null {
  // One whose answer got lost may be there, and is found by what was sent.
  if (!entry.attempts || entry.notes?.restUntil !== 0) return null;
  // One after the other: the last one may be what is wrong.
  const [next] = correctionsOf(entry, entries);
  const body = next && rowOf(next)?.corrects?.(entry.body as never, next.body);
  if (!body) return null;
  return { ...entry, body, attempts: 0, notes: { ...entry.notes, correctedBy: next.id } };
}

/** The queue. What was mistyped is refused again and again, and its correction would wait behind it: it takes that over. */
export async function correctedQueue(): Promise<OutboxEntry[]> {
  const entries = await listOutbox();
  const corrected = entries.flatMap((entry) => asCorrected(entry, entries) ?? []);
  if (corrected.length === 0) return entries;
  await rewriteOutbox(corrected);
  for (const entry of corrected) changeShown(entry);
  return listOutbox();
}
