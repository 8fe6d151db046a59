import { readOrigin } from "@/data/device/data-origin";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import type { OutboxEntry } from "@/data/device/outbox";
import { readStorageMove } from "@/data/device/storage-move";
import { now } from "@/platform/clock";
import { dependencyIds } from "./entry-links";
import { firstTryIds, isFirstTry } from "./first-tries";
import { manualRetryIds } from "./refused-entries";
import { isDeletedUnsent } from "./rollback";
import { conflictKeysOf, rowOf, runsOnDevice } from "./shown-entries";

// Which entry goes next, and why the others don't go yet.

export type Lane = "records" | "photos";

export interface Pass {
  lane: Lane;
  /** "Sync now" also tries what was refused too often. */
  force: boolean;
  /**
   * Started by `flushOutbox`, which ignores the photo backoff. False if only a new entry or the retry timer has started
   * it.
   */
  asked: boolean;
}

export function laneOf(entry: OutboxEntry): Lane {
  const row = rowOf(entry);
  return row?.photo || row?.isForPhotos?.(entry.body) ? "photos" : "records";
}

/** Cooldown after a try without a response. */
export const COOLDOWN_MS = 60_000;

/** Whether a cooldown is running. One longer than its maximum began before the clock was set back, and is over. */
export const isCoolingDown = (until: number, longest: number): boolean =>
  until > now() && until - now() <= longest;

/**
 * Whether its last try may still arrive. Writes performed on this phone don't wait for that: the lost try can only
 * reach the server, not the records here, and later writes would overtake them.
 */
const mayStillArrive = (entry: OutboxEntry): boolean =>
  !runsOnDevice(entry) && isCoolingDown(entry.notes?.restUntil ?? 0, COOLDOWN_MS);

const PHOTO_PAUSE_MS = 300_000;
let photosPausedUntil = 0;

/** Backoff for photos after a failure. */
export function pausePhotos(): void {
  photosPausedUntil = now() + PHOTO_PAUSE_MS;
}

/**
 * Whether the photo backoff holds an entry back. Exempt are new photos, unless an older one has to go first, and
 * deletions, which send no picture.
 */
const isPausing = ({ lane, asked }: Pass, entry: OutboxEntry, entries: readonly OutboxEntry[]): boolean =>
  lane === "photos" &&
  !asked &&
  !runsOnDevice(entry) &&
  !isFirstTry(entry.id) &&
  isCoolingDown(photosPausedUntil, PHOTO_PAUSE_MS) &&
  !rowOf(entry)?.deletes &&
  !isDeletedUnsent(entry.id, entries);

/**
 * Stored entries whose data aren't complete yet, with the jobs that complete them. Kept in memory only, so after a
 * restart they are sent as stored.
 */
const unfinished = new Map<string, Promise<unknown>>();

/** Holds an entry back until the job that completes it has ended. */
export async function holdBackDuring<Result>(id: string, job: () => Promise<Result>): Promise<Result> {
  const completing = job();
  unfinished.set(id, completing);
  try {
    return await completing;
  } finally {
    unfinished.delete(id);
  }
}

/** Resolves when all entries stored so far are complete. */
export const untilAllComplete = () => Promise.allSettled(unfinished.values());

/** Whether it depends on an entry that isn't complete yet, or whose first try hasn't ended. */
export const dependsOnFirstTry = (entry: OutboxEntry): boolean =>
  dependencyIds(entry, new Set([...firstTryIds(), ...unfinished.keys()])).some((id) => id !== entry.id);

/**
 * New records that may have reached the server before another device took the data over. Performed here as well, they
 * would be duplicates once the data are back on the server; until then nothing can tell.
 */
async function maybeSentAmong(entries: readonly OutboxEntry[]): Promise<readonly OutboxEntry[]> {
  const tried = entries.filter((one) => runsOnDevice(one) && one.notes?.tried && rowOf(one)?.dedupe);
  const owner = getLocalDataOwner();
  return tried.length > 0 && owner !== null && (await readOrigin(owner)) === "elsewhere" ? tried : [];
}

const totalOf = (entry: OutboxEntry) => rowOf(entry)?.total?.(entry.body) ?? null;

/** The oldest entry that can be sent: no older one shares a conflict key, and its dependencies have arrived. */
export async function nextToSend(
  entries: readonly OutboxEntry[],
  pass: Pass,
  done: ReadonlySet<string>,
): Promise<OutboxEntry | null> {
  const inDoubt = await maybeSentAmong(entries);
  const manualRetries = pass.force ? null : manualRetryIds(entries);

  /** An entry that isn't in line blocks only its dependents, not later entries with the same conflict keys. */
  const isInLine = (entry: OutboxEntry): boolean => {
    if (!rowOf(entry) || laneOf(entry) !== pass.lane || unfinished.has(entry.id)) return false;
    // The device's records are not whole before a move has ended.
    if (runsOnDevice(entry) && readStorageMove()) return false;
    if (inDoubt.includes(entry)) return false;
    // An entry refused too often stays in line if it was deleted since: it only has to leave the queue.
    return !manualRetries?.has(entry.id) || mayStillArrive(entry) || isDeletedUnsent(entry.id, entries);
  };

  const oldestFree = (among: readonly OutboxEntry[]): OutboxEntry | null => {
    const unsent = new Set(among.map(({ id }) => id));
    const line = among.filter(isInLine);
    // Race: an unanswered try may still arrive, and would overwrite a total that another entry has computed meanwhile.
    // So all other entries of that total wait, older ones too.
    const blockedKeys = new Set(line.filter(mayStillArrive).flatMap((one) => totalOf(one) ?? []));
    for (const entry of line) {
      const conflictKeys = [entry.id, ...conflictKeysOf(entry)];
      const waits =
        done.has(entry.id) ||
        mayStillArrive(entry) ||
        isPausing(pass, entry, entries) ||
        [...conflictKeys, totalOf(entry) ?? ""].some((key) => blockedKeys.has(key)) ||
        dependencyIds(entry, unsent).length > 0;
      if (!waits) return entry;
      for (const key of conflictKeys) blockedKeys.add(key);
    }
    return null;
  };

  // Writes performed on this phone wait neither for a connection nor for those that go to the server.
  return oldestFree(entries.filter(runsOnDevice)) ?? (isBrowserOffline() ? null : oldestFree(entries));
}
