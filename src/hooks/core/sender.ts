import type { QueryClient } from "@tanstack/react-query";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import {
  isMoveWaiting,
  listOutbox,
  type OutboxEntry,
  onOutboxRoad,
  outboxCount,
  publishOutboxCount,
  publishOutboxFlushing,
} from "@/data/device/outbox";
import { readStorageMove } from "@/data/device/storage-move";
import { now } from "@/platform/clock";
import { haveDataLeftServer } from "../storage/client-data";
import { recallArrivals } from "./arrivals";
import { countAmongWaiting, firstTryIds, isFirstTry, outcomeOf } from "./first-tries";
import { type FlushOutcome, sendOne, type Tried } from "./one-try";
import { hangsOnFirstTry, nextToSend, type Pass, type Road, roadOf } from "./outbox-order";
import { queueForgottenPhotos } from "./photo-upload";
import { correctedQueue } from "./refused-entries";
import {
  changedBy,
  duringSeries,
  forgetShown,
  isDoneHere,
  readAgainAfter,
  rowOf,
  setShownWaiting,
  showEntriesOn,
  showWaiting,
} from "./shown-entries";

// When the queue is sent: passes over it follow each other, and each sends the oldest entry first. What isn't sent waits
// for the next pass.

const AGAIN_MS = 30_000;

const next: Partial<Record<Road, { pass: Pass; outcome: Promise<FlushOutcome> }>> = {};
let timer: ReturnType<typeof setTimeout> | undefined;

/** Tells the queue on which cache its changes show. */
export const connectOutbox = (to: QueryClient): void => showEntriesOn(to);

/** Lays the queue of the signed-in account over the cache. At a start that comes before anything shows. */
export async function showQueue(): Promise<OutboxEntry[]> {
  await recallArrivals();
  const entries = await listOutbox();
  showWaiting(entries.filter(({ id }) => !isFirstTry(id)));
  return entries;
}

/** Shows what still waits for the signed-in account, after a start or a sign-in, and has it sent. */
export async function showWaitingEntries(): Promise<void> {
  const areAllQueued = await queueForgottenPhotos();
  const entries = await showQueue();
  if (entries.length > 0 || !areAllQueued) sendAgainSoon();
}

/** Forgets what showed for an account that has left; its entries stay. */
export function hideWaitingEntries(): void {
  clearTimeout(timer);
  timer = undefined;
  forgetShown();
  for (const id of firstTryIds()) void countAmongWaiting(id);
}

/** Sends a stored entry, which shows already; answers with its outcome, or after a second that it is saved. */
export function sendAndWait(entry: OutboxEntry): Promise<unknown> {
  const outcome = outcomeOf(entry.id);
  if (isBrowserOffline() && !isDoneHere(entry)) void letWait(entry.id);
  else void startPass({ road: roadOf(entry), force: false, asked: false });
  return outcome;
}

async function letWait(id: string): Promise<void> {
  if (!isFirstTry(id)) return;
  setShownWaiting(id);
  await countAmongWaiting(id);
  sendAgainSoon();
}

/** Sends what can go. Passes of one road follow each other; who asks during one gets the next. */
export const flushOutbox = ({ force = false, road = "records" as Road } = {}): Promise<FlushOutcome> =>
  startPass({ road, force, asked: true });

function startPass(pass: Pass): Promise<FlushOutcome> {
  const waiting = next[pass.road];
  if (waiting) {
    waiting.pass.force ||= pass.force;
    waiting.pass.asked ||= pass.asked;
    return waiting.outcome;
  }
  const outcome = onOutboxRoad(pass.road, () => {
    next[pass.road] = undefined;
    return runPass(pass);
  });
  next[pass.road] = { pass, outcome };
  return outcome;
}

/** Starts a pass in half a minute. */
export function sendAgainSoon(): void {
  if (timer) return;
  timer = setTimeout(() => {
    timer = undefined;
    for (const road of ["records", "photos"] as const) void startPass({ road, force: false, asked: false });
  }, AGAIN_MS);
}

/** A pass under way. */
interface Run {
  outcome: FlushOutcome;
  /** The queue as it was when the last entry was chosen. */
  entries: readonly OutboxEntry[];
  /** What was tried. */
  done: Set<string>;
  /** What has arrived after it had counted as waiting. */
  late: OutboxEntry[];
  /** Whether people see that something is being sent. */
  isTold: boolean;
  /** Whether the phone had room for the uploads of all photos. */
  areAllQueued: boolean;
}

async function sendAll(pass: Pass, run: Run): Promise<void> {
  const begunAt = now();
  const changed = new Set<string>();
  let isPlaceKnown = false;
  await recallArrivals();
  if (pass.road === "photos") run.areAllQueued = await queueForgottenPhotos();
  for (;;) {
    const entries = await correctedQueue();
    run.entries = entries;
    // Read before, so that what is left counts as waiting and has its next pass, also if the move fails.
    if (pass.road === "photos" && isMoveWaiting()) return;
    const entry = await nextToSend(entries, pass, run.done);
    const row = entry && rowOf(entry);
    if (!row) return;
    if (!isPlaceKnown && !isDoneHere(entry)) {
      isPlaceKnown = true;
      if (await haveDataLeftServer()) continue;
    }
    if (!run.isTold && !isFirstTry(entry.id)) {
      run.isTold = true;
      publishOutboxFlushing(true);
    }
    run.done.add(entry.id);
    // What this pass has changed itself may be missing from a list that it has read before.
    const since = changedBy(entry).some((thing) => changed.has(thing)) ? now() : begunAt;
    for (const thing of changedBy(entry)) changed.add(thing);
    const tried = await sendOne(entry, row, { entries, force: pass.force, since });
    addTo(run.outcome, tried);
    if (tried.arrivedLate) run.late.push(entry);
    if (tried.staysInQueue) await letWait(entry.id);
    if (tried.endsPass) return;
  }
}

function addTo(outcome: FlushOutcome, { sent = 0, dropped = 0, failed, noPhotoStorage }: Tried): void {
  outcome.sent += sent;
  outcome.dropped += dropped;
  if (failed) outcome.failed = true;
  if (noPhotoStorage) outcome.noPhotoStorage = true;
}

async function runPass(pass: Pass): Promise<FlushOutcome> {
  const outcome: FlushOutcome = { sent: 0, dropped: 0, failed: false };
  const run: Run = { outcome, entries: [], done: new Set(), late: [], isTold: false, areAllQueued: true };
  // If the device's store fails, everything stays where it is.
  await duringSeries(() => sendAll(pass, run)).catch(() => {
    outcome.failed = true;
  });
  if (run.isTold) publishOutboxFlushing(false);
  // What this pass hasn't sent waits for the next one, unless it needs an entry that the other road is sending just now.
  for (const entry of run.entries)
    if (roadOf(entry) === pass.road && !hangsOnFirstTry(entry)) await letWait(entry.id);
  // Whoever is told that things have arrived should find them there. But what a move is still bringing can't be read before
  // the move has had its turn, and it waits for the end of this pass.
  const areRead = readAgainAfter(run.late);
  if (!readStorageMove()) await areRead;
  const count = await outboxCount().catch(() => 0);
  publishOutboxCount(count);
  if (count > 0 || !run.areAllQueued) sendAgainSoon();
  // A photo may have waited for its measurement.
  if (pass.road === "records" && run.done.size > 0 && run.entries.some((entry) => roadOf(entry) === "photos"))
    void startPass({ road: "photos", force: pass.force, asked: pass.asked });
  return outcome;
}
