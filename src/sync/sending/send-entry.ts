import { getLocalDataOwner } from "@/data/device/data-owner";
import {
  failureStatus,
  isGenuineNetworkError,
  isLikelyNetworkError,
  isRefusal,
  isServerError,
  isUnauthorizedError,
} from "@/data/device/failure-kinds";
import { logFailure } from "@/data/device/log-failure";
import { noteOnOutbox, type OutboxEntry, type OutboxNotes, removeOutbox } from "@/data/device/outbox";
import { isPhotoStorageUnavailableError } from "@/data/device/pending-photos";
import { now } from "@/platform/clock";
import { refetchAfterRefusal } from "../cache/refetch-on-refusal";
import type { OutboxRow } from "../changes/outbox-row";
import { findArrived, noteArrival, recordOfEntry } from "../changes/record-ids";
import { withIdsReplaced } from "../queue/entry-links";
import { endFirstTry, firstTry } from "../queue/first-tries";
import { COOLDOWN_MS, laneOf, pausePhotos } from "../queue/outbox-order";
import { tellRefusal } from "../queue/refusal-notices";
import { countBug, dropSuperseded, staysAfterRefusal } from "../queue/refused-entries";
import { dropEntry, isDeletedUnsent, rollBack } from "../queue/rollback";
import {
  commitShown,
  connectedCache,
  invalidateAfter,
  noteOnShown,
  rollBackShown,
  runsOnDevice,
} from "../queue/shown-entries";
import { haveDataLeftServer } from "./moved-data";
import { requestOf } from "./request-of";

// Sends one entry: what is looked up before, and what the response means for it.

/** What became of the entries that had waited. */
export interface FlushOutcome {
  sent: number;
  dropped: number;
  failed: boolean;
  /** The server's photo storage is unavailable. */
  noPhotoStorage?: boolean;
}

/** What one try means for its pass, besides what it adds to the outcome. */
export interface TryResult extends Partial<FlushOutcome> {
  /** The entry waits for a later pass. */
  staysInQueue?: boolean;
  /** Nothing else would get through now either. */
  endsPass?: boolean;
  /** It arrived after its first try, when it already counted as pending. */
  arrivedLate?: boolean;
}

interface TryOptions {
  /** The queue in which it stands. */
  entries: readonly OutboxEntry[];
  /** "Sync now": includes entries that were refused too often. */
  force: boolean;
  /** Data fetched since then needn't be fetched again. */
  since: number;
}

export async function sendEntry(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  { entries, force, since }: TryOptions,
): Promise<TryResult> {
  // Only an error of the write itself can be a refusal, not one of a read before it or of the device's storage.
  let isSending = false;
  try {
    if ((await row.isReady?.(entry.body)) === false) return { staysInQueue: true };
    const created = await findCreatedRecord(entry, row);
    if (!created && isDeletedUnsent(entry.id, entries)) {
      await dropEntry(entry.id);
      return {};
    }
    const send = created ? async () => created : await prepare(entry, row, since);
    isSending = true;
    const answer = await send();
    isSending = false;
    const stays = row.kept && (await isLeftBehind(entry, answer));
    return await arrived(entry, row, stays ? await row.kept?.keepHere(entry.body) : answer);
  } catch (error) {
    return await failed(entry, row, error, { isSending, force });
  }
}

/** The entry's body, with server ids in place of those of entries that have arrived. */
export const bodyOf = ({ body }: OutboxEntry): unknown => withIdsReplaced(body, recordOfEntry);

/** The record that an unanswered try of this entry has created, if it has arrived. */
export async function findCreatedRecord(
  entry: OutboxEntry,
  { dedupe }: OutboxRow<unknown>,
  since = now(),
): Promise<{ id?: string } | undefined> {
  if (!dedupe || !entry.notes?.tried) return undefined;
  const body = bodyOf(entry);
  const records = await dedupe.read(body, { owner: entry.ownerId }, since);
  return (
    records.find((record) => dedupe.isCertainMatch?.(record as never)) ??
    findArrived(records, entry, (record) => dedupe.same(record as never, body))
  );
}

/** Returns the function that sends the entry, after storing what a retry needs to find its record. */
async function prepare(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  since: number,
): Promise<() => Promise<unknown>> {
  const options = { owner: entry.ownerId };
  const body = bodyOf(entry);
  let knownIds = entry.notes?.knownIds;
  if (row.dedupe && !knownIds) {
    const { cached, read, isCertainMatch } = row.dedupe;
    const cache = connectedCache();
    const records = (cache && cached(cache, body, entry.ownerId)) ?? (await read(body, options, since));
    const there = records.find((record) => isCertainMatch?.(record as never));
    if (there) return async () => there;
    knownIds = records.flatMap(({ id }) => id ?? []);
  }
  const send = await requestOf(row, body, options);
  // Stored before sending: if the app were killed now, the next start has to know of a request that may still arrive.
  await note(entry, { ...(knownIds && { knownIds }), tried: true, restUntil: now() + COOLDOWN_MS });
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
 * Whether another device has taken the data over while a photo was in flight: a race, since hundreds take minutes. That
 * device lacks the photo, and its next move would delete it on the server. If the check fails, the photo stays queued,
 * and is found on the server later.
 */
async function isLeftBehind(entry: OutboxEntry, answer: unknown): Promise<boolean> {
  if (isOfThisDevice(answer)) return false;
  await haveDataLeftServer({ hasToKnow: true }).catch(async (error) => {
    // The upload was answered, so it needs no cooldown, which would delay its deletion.
    await note(entry, { restUntil: 0 });
    throw error;
  });
  // The app may have learnt of the move elsewhere, so this checks the mode itself.
  return entry.ownerId === getLocalDataOwner() && runsOnDevice(entry);
}

export async function arrived(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  answer: unknown,
): Promise<TryResult> {
  const createdId = row.createdId?.(answer);
  if (!isOfThisDevice(answer)) await row.kept?.clear(entry.body);
  await dropSuperseded(entry);
  if (createdId) noteArrival(createdId, entry.id);
  // Commit first: a cache persisted from now on has the record, and any earlier one predates its removal.
  commitShown(entry.id, answer);
  await removeOutbox(entry.id, { serverId: createdId, arrived: entry });
  rollBackShown(entry.id);
  const first = endFirstTry(entry.id);
  if (first) {
    void invalidateAfter([entry]);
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
  { isSending, force }: { isSending: boolean; force: boolean },
): Promise<TryResult> {
  const noAnswer = isGenuineNetworkError(error);
  const endsPass = noAnswer || isUnauthorizedError(error) || [408, 429].includes(failureStatus(error));
  // The status comes before the text: the server's reason for a refusal may mention a "network", too.
  const isTemporary = endsPass || (isLikelyNetworkError(error) && !isRefusal(error));
  const isFinal = isSending && !isTemporary;
  // Without a response it is a bug of the app, which says nothing against the entry. In device-only mode, the device's
  // error is the response; and a photo is kept on the phone in any case.
  const isBug = isFinal && failureStatus(error) === 0 && !runsOnDevice(entry) && !row.kept;
  // The server has said why it doesn't take this entry.
  const isDenied = isFinal && !isBug;
  // After a server error, a retry may succeed.
  const isRefused = isDenied && !isServerError(error);
  // Without a response the request may still take effect; any response ends the cooldown.
  if (isSending) await note(entry, { restUntil: noAnswer || isBug ? now() + COOLDOWN_MS : 0 });
  // Counted like a refusal, or the entry would block newer ones forever.
  if (isBug) countBug(entry.id);
  if (laneOf(entry) === "photos" && !row.deletes && !isRefused) pausePhotos();

  const first = firstTry(entry.id);
  const cache = connectedCache();
  if (first && cache) void refetchAfterRefusal(cache, error);
  const isAwaited = first !== undefined && !first.countsAsSaved;
  const noPhotoStorage = row.photo === true && isPhotoStorageUnavailableError(error);

  const stays = async () => {
    // Without photo storage on the server, a new photo stays on the phone. A queued one stays in the queue, as its
    // notice has promised.
    if (first && noPhotoStorage) return false;
    // The caller is still waiting, and gets the server's refusal.
    if (isAwaited) return !isDenied;
    return !isRefused || staysAfterRefusal(entry, force);
  };
  const isKept = await stays();
  logFailure(`[outbox] ${entry.type} ${isKept ? "stays queued" : "is rolled back"}:`, error);
  if (isKept) return { staysInQueue: true, endsPass, failed: !isAwaited, noPhotoStorage };
  const dropped = await rollBack(entry.id, error);
  // `rollBack` has already reported first tries and new photos.
  if (first || row.kept) return { endsPass };
  if (force) return { failed: true, dropped };
  // A coach's entry for a client: it may be dropped by a pass of the retry timer, whose outcome isn't shown.
  tellRefusal(entry, row, error);
  return {};
}
