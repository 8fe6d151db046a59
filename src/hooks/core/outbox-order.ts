import { readOrigin } from "@/data/device/data-origin";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import type { OutboxEntry } from "@/data/device/outbox";
import { readStorageMove } from "@/data/device/storage-move";
import { now } from "@/platform/clock";
import { awaitedBy } from "./entry-links";
import { firstTryIds, isFirstTry } from "./first-tries";
import { leftAmong } from "./refused-entries";
import { isDeletedUnsent } from "./removals";
import { changedBy, isDoneHere, rowOf } from "./shown-entries";

// Which entry goes next, and why the others don't go yet.

export type Road = "records" | "photos";

export interface Pass {
  road: Road;
  /** "Sync now" also tries what was refused too often. */
  force: boolean;
  /** Somebody asked for it; else it is one that the queue starts by itself. */
  asked: boolean;
}

export function roadOf(entry: OutboxEntry): Road {
  const row = rowOf(entry);
  return row?.photo || row?.isForPhotos?.(entry.body) ? "photos" : "records";
}

/** So long an entry rests whose answer hasn't come. */
export const REST_MS = 60_000;

/** Whether a rest still lasts. One that would last longer than it may was begun before the clock was set back. */
export const isResting = (until: number, longest: number): boolean =>
  until > now() && until - now() <= longest;

/**
 * Whether its last try may still arrive. What this phone carries out by itself doesn't wait for that: the try can only
 * reach the server now, and what was logged after it would be done before it.
 */
const rests = (entry: OutboxEntry): boolean =>
  !isDoneHere(entry) && isResting(entry.notes?.restUntil ?? 0, REST_MS);

const PHOTOS_REST_MS = 300_000;
let photosRestUntil = 0;

/** After a failure photos pause. */
export function letPhotosRest(): void {
  photosRestUntil = now() + PHOTOS_REST_MS;
}

/**
 * Whether an entry pauses with the photos. One that was just taken is tried all the same, unless an older one has to go
 * first, and so is what only deletes: no picture goes out for it.
 */
const isPausing = ({ road, asked }: Pass, entry: OutboxEntry, entries: readonly OutboxEntry[]): boolean =>
  road === "photos" &&
  !asked &&
  !isDoneHere(entry) &&
  !isFirstTry(entry.id) &&
  isResting(photosRestUntil, PHOTOS_REST_MS) &&
  !rowOf(entry)?.deletes &&
  !isDeletedUnsent(entry.id, entries);

/**
 * Entries that are stored and aren't whole yet, with the jobs that complete them. Only a start of the app, which knows of
 * none, sends them as they are.
 */
const unfinished = new Map<string, Promise<unknown>>();

/** Sends nothing of an entry as long as the job goes on that completes it. */
export async function whileHeldBack<Result>(id: string, job: () => Promise<Result>): Promise<Result> {
  const completing = job();
  unfinished.set(id, completing);
  try {
    return await completing;
  } finally {
    unfinished.delete(id);
  }
}

/** Settles when all that is stored so far can be sent. */
export const noneHeldBack = () => Promise.allSettled(unfinished.values());

/** Whether it needs another entry whose first try is still to end. */
export const hangsOnFirstTry = (entry: OutboxEntry): boolean =>
  awaitedBy(entry, new Set([...firstTryIds(), ...unfinished.keys()])).some((id) => id !== entry.id);

/**
 * New records that may have reached the server before another device took the data over. Done here as well, they would be
 * there twice once the data are on the server again: until then nobody can tell.
 */
async function inDoubtAmong(entries: readonly OutboxEntry[]): Promise<readonly OutboxEntry[]> {
  const tried = entries.filter((one) => isDoneHere(one) && one.notes?.tried && rowOf(one)?.recognise);
  const owner = getLocalDataOwner();
  return tried.length > 0 && owner !== null && (await readOrigin(owner)) === "elsewhere" ? tried : [];
}

const totalOf = (entry: OutboxEntry) => rowOf(entry)?.total?.(entry.body) ?? null;

/** The oldest entry that may go now: nothing older changes the same thing, and what it waits for has arrived. */
export async function nextToSend(
  entries: readonly OutboxEntry[],
  pass: Pass,
  done: ReadonlySet<string>,
): Promise<OutboxEntry | null> {
  const inDoubt = await inDoubtAmong(entries);
  const left = pass.force ? null : leftAmong(entries);

  /** If not, nothing waits behind it either. */
  const isInLine = (entry: OutboxEntry): boolean => {
    if (!rowOf(entry) || roadOf(entry) !== pass.road || unfinished.has(entry.id)) return false;
    // The device's records are not whole before a move has ended.
    if (isDoneHere(entry) && readStorageMove()) return false;
    if (inDoubt.includes(entry)) return false;
    // Of those that were refused too often, one that was deleted since only has to leave the queue.
    return !left?.has(entry.id) || rests(entry) || isDeletedUnsent(entry.id, entries);
  };

  const oldestFree = (among: readonly OutboxEntry[]): OutboxEntry | null => {
    const unsent = new Set(among.map(({ id }) => id));
    const line = among.filter(isInLine);
    // An entry rests because its last try may still arrive, and would then overwrite a total that another entry has formed
    // meanwhile. So all others of that total wait, older ones too.
    const held = new Set(line.filter(rests).flatMap((one) => totalOf(one) ?? []));
    for (const entry of line) {
      const things = [entry.id, ...changedBy(entry)];
      const waits =
        done.has(entry.id) ||
        rests(entry) ||
        isPausing(pass, entry, entries) ||
        [...things, totalOf(entry) ?? ""].some((thing) => held.has(thing)) ||
        awaitedBy(entry, unsent).length > 0;
      if (!waits) return entry;
      for (const thing of things) held.add(thing);
    }
    return null;
  };

  // What this phone carries out by itself waits for no connection, nor for what goes to the server.
  return oldestFree(entries.filter(isDoneHere)) ?? (isBrowserOffline() ? null : oldestFree(entries));
}
