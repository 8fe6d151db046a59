import type { QueryClient } from "@tanstack/react-query";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import { logFailure } from "@/data/device/log-failure";
import {
  isMoveWaiting,
  listOutbox,
  type OutboxEntry,
  onOutboxLane,
  outboxCount,
  publishOutboxCount,
  publishOutboxFlushing,
} from "@/data/device/outbox";
import { readStorageMove } from "@/data/device/storage-move";
import { now } from "@/platform/clock";
import { OtherTabError } from "@/platform/storage/other-tab-error";
import { queueForgottenPhotos } from "../changes/photo-upload";
import { recallArrivals } from "../changes/record-ids";
import { firstTryIds, isFirstTry, outcomeOf, settleAsQueued } from "../queue/first-tries";
import { dependsOnFirstTry, type Lane, laneOf, nextToSend, type Pass } from "../queue/outbox-order";
import { correctedQueue } from "../queue/refused-entries";
import {
  batchRefetches,
  conflictKeysOf,
  forgetShown,
  invalidateAfter,
  rowOf,
  runsOnDevice,
  setShownWaiting,
  showEntriesOn,
  showWaiting,
} from "../queue/shown-entries";
import { haveDataLeftServer } from "./moved-data";
import { type FlushOutcome, sendEntry, type TryResult } from "./send-entry";

// Sends the queue in passes, one at a time in each lane, the oldest entry first. What isn't sent waits for the next
// pass.

const RETRY_MS = 30_000;

const nextPasses: Partial<Record<Lane, { pass: Pass; outcome: Promise<FlushOutcome> }>> = {};
let timer: ReturnType<typeof setTimeout> | undefined;

/** Sets the query cache that the queue's changes show on. */
export const connectOutbox = (to: QueryClient): void => showEntriesOn(to);

/** Applies the queue of the signed-in account to the cache. At a start, this comes before the first screen. */
export async function showQueue(): Promise<OutboxEntry[]> {
  await recallArrivals();
  const entries = await listOutbox();
  showWaiting(entries.filter(({ id }) => !isFirstTry(id)));
  return entries;
}

/** Shows the pending entries of the account after a start or a sign-in, and schedules a pass. */
export async function showWaitingEntries(): Promise<void> {
  const areAllQueued = await queueForgottenPhotos();
  const entries = await showQueue();
  if (entries.length > 0 || !areAllQueued) sendAgainSoon();
}

/**
 * For a sign-out: stops the retries and forgets which entries show. They stay in the queue. Their optimistic updates
 * disappear with the cache, which `forgetServerData` clears (`hooks/session.ts`).
 */
export function hideWaitingEntries(): void {
  clearTimeout(timer);
  timer = undefined;
  forgetShown();
  for (const id of firstTryIds()) void settleAsQueued(id);
}

/** Sends a stored entry that shows already; resolves with its outcome, or after a second as saved. */
export function sendAndWait(entry: OutboxEntry): Promise<unknown> {
  const outcome = outcomeOf(entry.id);
  if (isBrowserOffline() && !runsOnDevice(entry)) void leaveQueued(entry.id);
  else void startPass({ lane: laneOf(entry), force: false, asked: false });
  return outcome;
}

async function leaveQueued(id: string): Promise<void> {
  if (!isFirstTry(id)) return;
  setShownWaiting(id);
  await settleAsQueued(id);
  sendAgainSoon();
}

/** Sends what can go. A lane runs one pass at a time; calls during a pass share the next one. */
export const flushOutbox = ({ force = false, lane = "records" as Lane } = {}): Promise<FlushOutcome> =>
  startPass({ lane, force, asked: true });

function startPass(pass: Pass): Promise<FlushOutcome> {
  const waiting = nextPasses[pass.lane];
  if (waiting) {
    waiting.pass.force ||= pass.force;
    waiting.pass.asked ||= pass.asked;
    return waiting.outcome;
  }
  const outcome = onOutboxLane(pass.lane, () => {
    nextPasses[pass.lane] = undefined;
    return runPass(pass);
  });
  nextPasses[pass.lane] = { pass, outcome };
  return outcome;
}

/** Starts a pass in half a minute. */
export function sendAgainSoon(): void {
  if (timer) return;
  timer = setTimeout(() => {
    timer = undefined;
    for (const lane of ["records", "photos"] as const) void startPass({ lane, force: false, asked: false });
  }, RETRY_MS);
}

/** A running pass. */
interface Run {
  outcome: FlushOutcome;
  /** The queue as it was when the last entry was picked. */
  entries: readonly OutboxEntry[];
  /** Ids of the entries that were tried. */
  done: Set<string>;
  /** Entries that arrived after they had counted as pending. */
  late: OutboxEntry[];
  /** Whether the app shows that something is being sent. */
  isTold: boolean;
  /** Whether the phone had room for the uploads of all photos. */
  areAllQueued: boolean;
}

async function sendAll(pass: Pass, run: Run): Promise<void> {
  const begunAt = now();
  const changed = new Set<string>();
  let isModeChecked = false;
  await recallArrivals();
  if (pass.lane === "photos") run.areAllQueued = await queueForgottenPhotos();
  for (;;) {
    const entries = await correctedQueue();
    run.entries = entries;
    // `run.entries` is set before this return, so that the rest gets its next pass even if the move fails.
    if (pass.lane === "photos" && isMoveWaiting()) return;
    const entry = await nextToSend(entries, pass, run.done);
    const row = entry && rowOf(entry);
    if (!row) return;
    if (!isModeChecked && !runsOnDevice(entry)) {
      isModeChecked = true;
      if (await haveDataLeftServer()) continue;
    }
    if (!run.isTold && !isFirstTry(entry.id)) {
      run.isTold = true;
      publishOutboxFlushing(true);
    }
    run.done.add(entry.id);
    // A list that this pass has fetched before may lack what the pass itself has changed since.
    const since = conflictKeysOf(entry).some((key) => changed.has(key)) ? now() : begunAt;
    for (const key of conflictKeysOf(entry)) changed.add(key);
    const result = await sendEntry(entry, row, { entries, force: pass.force, since });
    addTo(run.outcome, result);
    if (result.arrivedLate) run.late.push(entry);
    if (result.staysInQueue) await leaveQueued(entry.id);
    if (result.endsPass) return;
  }
}

function addTo(outcome: FlushOutcome, { sent = 0, dropped = 0, failed, noPhotoStorage }: TryResult): void {
  outcome.sent += sent;
  outcome.dropped += dropped;
  if (failed) outcome.failed = true;
  if (noPhotoStorage) outcome.noPhotoStorage = true;
}

async function runPass(pass: Pass): Promise<FlushOutcome> {
  const outcome: FlushOutcome = { sent: 0, dropped: 0, failed: false };
  const run: Run = { outcome, entries: [], done: new Set(), late: [], isTold: false, areAllQueued: true };
  // If the device's store fails, everything stays where it is. If another browser tab has it, that tab sends the queue.
  await batchRefetches(() => sendAll(pass, run)).catch((error) => {
    if (error instanceof OtherTabError) return;
    outcome.failed = true;
    logFailure("[outbox] a pass failed:", error);
  });
  if (run.isTold) publishOutboxFlushing(false);
  // What this pass hasn't sent waits for the next one, unless it depends on an entry that the other lane is sending.
  for (const entry of run.entries)
    if (laneOf(entry) === pass.lane && !dependsOnFirstTry(entry)) await leaveQueued(entry.id);
  // Refetches before success is reported. Not during a move, though, whose data can't be read before it has run: it
  // waits for this pass, which would be a deadlock.
  const refetched = invalidateAfter(run.late);
  if (!readStorageMove()) await refetched;
  const count = await outboxCount().catch(() => 0);
  publishOutboxCount(count);
  if (count > 0 || !run.areAllQueued) sendAgainSoon();
  // A photo may have waited for its measurement.
  if (pass.lane === "records" && run.done.size > 0 && run.entries.some((entry) => laneOf(entry) === "photos"))
    void startPass({ lane: "photos", force: pass.force, asked: pass.asked });
  return outcome;
}
