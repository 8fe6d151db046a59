import { bumpOutboxAttempts, listOutbox, type OutboxEntry, rewriteOutbox } from "@/data/device/outbox";
import { withDependents } from "./entry-links";
import { isFirstTry } from "./first-tries";
import { dropEntry } from "./rollback";
import { changeShown, conflictKeysOf, rowOf } from "./shown-entries";

// An entry that had to wait before the server refused it stays in the queue. It is retried until something newer
// resolves it: a correction, which is merged into it, or a later change with the same conflict keys, which supersedes
// it. Other refused entries are rolled back (`rollback.ts`).

/** After this many refusals, only "Sync now" retries an entry. A coach's entry for a client is rolled back. */
const TRIES = 3;

/** Tries ended by a bug of the app. Counted for this run alone: the next one may be of a version without the bug. */
const bugs = new Map<string, number>();
export const countBug = (id: string): void => void bugs.set(id, (bugs.get(id) ?? 0) + 1);

/** The corrections that haven't been merged into a new record yet, the oldest first. */
function correctionsOf({ id, notes }: OutboxEntry, entries: readonly OutboxEntry[]): OutboxEntry[] {
  const all = entries.filter((one) => rowOf(one)?.corrects && (one.body as { id?: string }).id === id);
  return all.slice(all.findIndex((one) => one.id === notes?.correctedBy) + 1);
}

/** Whether a refused entry is never rolled back: it has a correction, or is too much work to lose. */
const isWorthKeeping = async (entry: OutboxEntry): Promise<boolean> =>
  rowOf(entry)?.staysWhenRefused === true || correctionsOf(entry, await listOutbox()).length > 0;

/**
 * Whether it is a coach's entry for a client, who may have left: coaches have no "Sync now". One that a newer entry is
 * about to supersede stays until then, so that its photos move to the new record.
 */
function canBeGivenUp(entry: OutboxEntry, entries: readonly OutboxEntry[]): boolean {
  const clientId = (entry.body as { clientId?: string } | null)?.clientId ?? entry.ownerId;
  const at = entries.findIndex(({ id }) => id === entry.id);
  return clientId !== entry.ownerId && !entries.slice(at + 1).some((newer) => supersedes(newer, entry));
}

/** Counts a refusal, and returns whether the entry stays in the queue all the same. */
export async function staysAfterRefusal(entry: OutboxEntry, force: boolean): Promise<boolean> {
  // The picture stays on the phone.
  if (rowOf(entry)?.kept) return false;
  // The caller gets the refusal of a first try.
  if (isFirstTry(entry.id) && !(await isWorthKeeping(entry))) return false;
  const tries = await bumpOutboxAttempts(entry.id);
  const isLastTry = canBeGivenUp(entry, await listOutbox()) ? tries >= TRIES : force && tries > TRIES;
  return !isLastTry || isWorthKeeping(entry);
}

/** The conflict keys that a newer entry has to cover to supersede this one. */
const keysToSupersede = (entry: OutboxEntry): string[] =>
  rowOf(entry)?.supersededBy?.(entry.body) ?? conflictKeysOf(entry);

/**
 * What only "Sync now" retries: entries refused too often, and their dependents. But a dependent with several conflict
 * keys blocks newer entries instead: one could supersede a part of it, and the rest would restore old values.
 */
export function manualRetryIds(entries: readonly OutboxEntry[]): ReadonlySet<string> {
  // Older versions kept a coach's refused entries forever: the next try rolls them back.
  const refusalsOf = (entry: OutboxEntry) => (canBeGivenUp(entry, entries) ? 0 : (entry.attempts ?? 0));
  const refused = entries.filter((entry) => refusalsOf(entry) + (bugs.get(entry.id) ?? 0) >= TRIES);
  const needing = refused.flatMap(({ id }) => withDependents(id, entries));
  const single = needing.filter((entry) => keysToSupersede(entry).length === 1);
  return new Set([...refused, ...single].map(({ id }) => id));
}

/** Whether a newer change covers all keys of an older one. For a deletion, one key is enough. */
function supersedes(newer: OutboxEntry, older: OutboxEntry): boolean {
  const before = keysToSupersede(older);
  const now = conflictKeysOf(newer);
  const isCovered = (key: string) => now.includes(key);
  return rowOf(newer)?.deletes ? before.some(isCovered) : before.length > 0 && before.every(isCovered);
}

/** Silently drops superseded entries that were refused too often, or "Sync now" could restore old values. */
export async function dropSuperseded(newer: OutboxEntry): Promise<void> {
  const queue = await listOutbox();
  const at = queue.findIndex(({ id }) => id === newer.id);
  const manualRetries = manualRetryIds(queue);
  for (const one of queue.slice(0, Math.max(0, at)))
    if (manualRetries.has(one.id) && supersedes(newer, one)) await dropEntry(one.id, newer.id);
}

/** A new record that was refused, with the next correction in it; null if there is none. */
function asCorrected(entry: OutboxEntry, entries: readonly OutboxEntry[]): OutboxEntry | null {
  // After a lost response it is matched by what was sent, so that must not change.
  if (!entry.attempts || entry.notes?.restUntil !== 0) return null;
  // One correction per try: the last one may be invalid.
  const [next] = correctionsOf(entry, entries);
  const body = next && rowOf(next)?.corrects?.(entry.body as never, next.body);
  if (!body) return null;
  return { ...entry, body, attempts: 0, notes: { ...entry.notes, correctedBy: next.id } };
}

/** The queue, with corrections merged into refused records: otherwise they would wait behind them forever. */
export async function correctedQueue(): Promise<OutboxEntry[]> {
  const entries = await listOutbox();
  const corrected = entries.flatMap((entry) => asCorrected(entry, entries) ?? []);
  if (corrected.length === 0) return entries;
  await rewriteOutbox(corrected);
  for (const entry of corrected) changeShown(entry);
  return listOutbox();
}
