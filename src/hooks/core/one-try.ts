import { getLocalDataOwner } from "@/data/device/data-owner";
import {
  failureStatus,
  isGenuineNetworkError,
  isLikelyNetworkError,
  isServerError,
  isUnauthorizedError,
} from "@/data/device/failure-kinds";
import { noteOnOutbox, type OutboxEntry, type OutboxNotes, removeOutbox } from "@/data/device/outbox";
import { isPhotoStorageUnavailableError } from "@/data/device/pending-photos";
import { now } from "@/platform/clock";
import { haveDataLeftServer } from "../storage/client-data";
import { findArrived, noteArrival, recordOfEntry } from "./arrivals";
import { withIdsReplaced } from "./entry-links";
import { endFirstTry, firstTry } from "./first-tries";
import { letPhotosRest, REST_MS, roadOf } from "./outbox-order";
import type { OutboxRow } from "./outbox-row";
import { dropOutdated, staysThoughRefused } from "./refused-entries";
import { isDeletedUnsent, letGo, takeBack } from "./removals";
import { requestOf } from "./request-of";
import { isDoneHere, keepShown, noteOnShown, readAgainAfter, shownOn, takeBackShown } from "./shown-entries";
import { askWhoIsThere } from "./still-there";

// One entry is sent: what is looked up before it goes, and what becomes of it by the answer.

/** What became of the entries that had waited. */
export interface FlushOutcome {
  sent: number;
  dropped: number;
  failed: boolean;
  /** The server keeps no photos at the moment. */
  noPhotoStorage?: boolean;
}

/** What one try means for its pass, besides what it adds to the outcome. */
export interface Tried extends Partial<FlushOutcome> {
  /** The entry waits for a later pass. */
  staysInQueue?: boolean;
  /** Nothing else would get through now either. */
  endsPass?: boolean;
  /** It has arrived after whoever made it was told that it waits. */
  arrivedLate?: boolean;
}

interface TryOptions {
  /** The queue in which it stands. */
  entries: readonly OutboxEntry[];
  /** Somebody has asked for what was refused too often, too. */
  force: boolean;
  /** What was read since then does as well as a new reading. */
  since: number;
}

export async function sendOne(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  { entries, force, since }: TryOptions,
): Promise<Tried> {
  // Only the write itself can be refused: a reading before it, or the device's own store, just fails.
  let wentOut = false;
  try {
    if ((await row.isReady?.(entry.body)) === false) return { staysInQueue: true };
    const itself = await findItself(entry, row);
    if (!itself && isDeletedUnsent(entry.id, entries)) {
      await letGo(entry.id);
      return {};
    }
    const send = itself ? async () => itself : await prepare(entry, row, since);
    wentOut = true;
    const answer = await send();
    wentOut = false;
    const stays = row.kept && (await isLeftBehind(entry, answer));
    return await arrived(entry, row, stays ? await row.kept?.keepHere(entry.body) : answer);
  } catch (error) {
    return await failed(entry, row, error, { wentOut, force });
  }
}

/** What an entry asks for, with the ids that the server has given by now to the records that it names. */
export const bodyOf = ({ body }: OutboxEntry): unknown => withIdsReplaced(body, recordOfEntry);

/** The record that an unanswered try of this entry has made. */
export async function findItself(
  entry: OutboxEntry,
  { recognise }: OutboxRow<unknown>,
  since = now(),
): Promise<{ id?: string } | undefined> {
  if (!recognise || !entry.notes?.tried) return undefined;
  const body = bodyOf(entry);
  const records = await recognise.read(body, { owner: entry.ownerId }, since);
  return (
    records.find((record) => recognise.isItself?.(record as never)) ??
    findArrived(records, entry, (record) => recognise.same(record as never, body))
  );
}

/** Gives what sends the entry, once it is noted how to find it again should no answer come. */
async function prepare(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  since: number,
): Promise<() => Promise<unknown>> {
  const options = { owner: entry.ownerId };
  const body = bodyOf(entry);
  let knownIds = entry.notes?.knownIds;
  if (row.recognise && !knownIds) {
    const { cached, read, isItself } = row.recognise;
    const cache = shownOn();
    const records = (cache && cached(cache, body, entry.ownerId)) ?? (await read(body, options, since));
    const there = records.find((record) => isItself?.(record as never));
    if (there) return async () => there;
    knownIds = records.flatMap(({ id }) => id ?? []);
  }
  const send = await requestOf(row, body, options);
  // Before it goes: were the app killed now, the next start would know nothing of a request that may still arrive.
  await note(entry, { ...(knownIds && { knownIds }), tried: true, restUntil: now() + REST_MS });
  return () => send().catch(unlessMissingHere);
}

async function note(entry: OutboxEntry, notes: OutboxNotes): Promise<void> {
  noteOnShown(entry.id, notes);
  await noteOnOutbox(entry.id, notes);
}

/** The record to change has left this device, so there is nothing left to do. */
function unlessMissingHere(error: unknown): null {
  if (/not found on this device$/.test(String((error as Error | null)?.message))) return null;
  throw error;
}

const isOfThisDevice = (answer: unknown): boolean =>
  (answer as { local?: boolean } | null | undefined)?.local === true;

/**
 * Whether another device has taken the data over while a photo was on its way. Hundreds need minutes, and what arrives
 * after that isn't on the other device: its next move would delete it on the server, too. Without an answer the photo
 * waits, and is found on the server later.
 */
async function isLeftBehind(entry: OutboxEntry, answer: unknown): Promise<boolean> {
  if (isOfThisDevice(answer)) return false;
  await haveDataLeftServer({ hasToKnow: true }).catch(async (error) => {
    // The photo itself was answered: nothing of it is still to come, and its deletion may wait for it.
    await note(entry, { restUntil: 0 });
    throw error;
  });
  // The app may have heard of it elsewhere meanwhile, so the place itself tells.
  return entry.ownerId === getLocalDataOwner() && isDoneHere(entry);
}

export async function arrived(entry: OutboxEntry, row: OutboxRow<unknown>, answer: unknown): Promise<Tried> {
  const createdId = row.createdId?.(answer);
  if (!isOfThisDevice(answer)) await row.kept?.clear(entry.body);
  await dropOutdated(entry);
  if (createdId) noteArrival(createdId, entry.id);
  // A copy of what shows that is saved from now on has it, and all earlier ones are older than its removal.
  keepShown(entry.id, answer);
  await removeOutbox(entry.id, { serverId: createdId, arrived: entry });
  takeBackShown(entry.id);
  const first = endFirstTry(entry.id);
  if (first) {
    void readAgainAfter([entry]);
    first.settle(answer);
    return {};
  }
  const isNews = entry.ownerId === getLocalDataOwner() && !isOfThisDevice(answer);
  return { arrivedLate: true, sent: isNews ? 1 : 0 };
}

async function failed(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  error: unknown,
  { wentOut, force }: { wentOut: boolean; force: boolean },
): Promise<Tried> {
  const noAnswer = isGenuineNetworkError(error);
  const endsPass = noAnswer || isUnauthorizedError(error) || [408, 429].includes(failureStatus(error));
  // The server has said why it doesn't take this entry.
  const isDenied = wentOut && !endsPass && !isLikelyNetworkError(error);
  // Where it has failed, it may take it later.
  const isRefused = isDenied && !isServerError(error);
  // Without an answer, what was asked for could still take effect; any answer ends the rest.
  if (wentOut) await note(entry, { restUntil: noAnswer ? now() + REST_MS : 0 });
  if (roadOf(entry) === "photos" && !row.deletes && !isRefused) letPhotosRest();

  const first = firstTry(entry.id);
  const cache = shownOn();
  if (first && cache) void askWhoIsThere(cache, error);
  const isAwaited = first !== undefined && !first.countsAsSaved;
  const noPhotoStorage = row.photo === true && isPhotoStorageUnavailableError(error);

  const stays = async () => {
    // The server can't keep photos: one that was just taken stays on the phone. One that has waited for a connection goes
    // on waiting, as its notice has promised.
    if (first && noPhotoStorage) return false;
    // Whoever made it still waits, and hears what the server has said.
    if (isAwaited) return !isDenied;
    return !isRefused || staysThoughRefused(entry, force);
  };
  if (await stays()) return { staysInQueue: true, endsPass, failed: !isAwaited, noPhotoStorage };
  const dropped = await takeBack(entry.id, error);
  // Of a first try, and of a new photo, `takeBack` has told by itself.
  return first || row.kept ? { endsPass } : { failed: true, dropped };
}
