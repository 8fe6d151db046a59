import type { QueryClient } from "@tanstack/react-query";
import { readOrigin } from "@/data/device/data-origin";
import { getLocalDataOwner } from "@/data/device/data-owner";
import {
  failureStatus,
  isBrowserOffline,
  isGenuineNetworkError,
  isLikelyNetworkError,
  isServerError,
  isUnauthorizedError,
} from "@/data/device/failure-kinds";
import {
  bumpOutboxAttempts,
  enqueueTogether,
  isMoveWaiting,
  listOutbox,
  noteOnOutbox,
  type OutboxEntry,
  type OutboxNotes,
  onOutboxRoad,
  outboxCount,
  publishOutboxCount,
  publishOutboxFlushing,
  removeOutbox,
  rewriteOutbox,
  syncedServerIds,
} from "@/data/device/outbox";
import { isPhotoStorageUnavailableError } from "@/data/device/pending-photos";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { now } from "@/platform/clock";
import { createValueStore } from "@/platform/value-store";
import { haveDataLeftServer } from "../storage/client-data";
import { findArrived, forgetArrival, noteArrival, recordOfEntry } from "./arrivals";
import { countAmongWaiting, endFirstTry, firstTry, firstTryIds, isFirstTry, outcomeOf } from "./first-tries";
import {
  awaitedBy,
  isResting,
  namedIn,
  nextToSend,
  REST_MS,
  TRIES,
  withAllThatGo,
  withIdsReplaced,
} from "./outbox-order";
import type { OutboxRow, WithNewLogs } from "./outbox-row";
import { queueForgottenPhotos } from "./photo-upload";
import { tellPhotoStays, tellRefusal } from "./refusals";
import { requestOf } from "./request-of";
import {
  changeShown,
  duringSeries,
  forgetShown,
  isDoneHere,
  keepShown,
  noteOnShown,
  readAgainAfter,
  rowOf,
  setShownWaiting,
  showEntriesOn,
  shownOn,
  showWaiting,
  takeBackShown,
} from "./shown-entries";
import { askWhoIsThere } from "./still-there";

// The one road for every write that can wait: an entry is stored, shows, and is then sent, the oldest first.

const AGAIN_MS = 30_000;
const PHOTOS_REST_MS = 300_000;

type Road = "records" | "photos";

/** What became of the entries that had waited. */
export interface FlushOutcome {
  sent: number;
  dropped: number;
  failed: boolean;
  /** The server keeps no photos at the moment. */
  noPhotoStorage?: boolean;
}

interface Pass {
  road: Road;
  /** "Sync now" also tries what was refused too often. */
  force: boolean;
  /** Somebody asked for it; else it is one that the queue starts by itself. */
  asked: boolean;
}

const next: Partial<Record<Road, { pass: Pass; outcome: Promise<FlushOutcome> }>> = {};
let timer: ReturnType<typeof setTimeout> | undefined;
let photosRestUntil = 0;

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

async function recallArrivals(): Promise<void> {
  for (const [entryId, recordId] of await syncedServerIds()) noteArrival(recordId, entryId);
}

/** Forgets what showed for an account that has left; its entries stay. */
export function hideWaitingEntries(): void {
  clearTimeout(timer);
  timer = undefined;
  forgetShown();
  for (const id of firstTryIds()) void countAmongWaiting(id);
}

function roadOf(entry: OutboxEntry): Road {
  const row = rowOf(entry);
  return row?.photo || row?.isForPhotos?.(entry.body) ? "photos" : "records";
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

/** Whether an entry is for this pass at all. If not, the pass skips it, and nothing waits behind it. */
function isFor({ road }: Pass, entry: OutboxEntry): boolean {
  if (!rowOf(entry) || roadOf(entry) !== road || unfinished.has(entry.id)) return false;
  // The device's records are not whole before a move has ended.
  return !(isDoneHere(entry) && readStorageMove());
}

/** A new record that may have reached the server: whether it has, only the place where the data live can tell. */
const mayHaveArrived = (entry: OutboxEntry): boolean =>
  isDoneHere(entry) && Boolean(entry.notes?.tried && rowOf(entry)?.recognise);

/** Whether the data live on another device, which may have taken over what got there without an answer. */
async function areDataElsewhere(): Promise<boolean> {
  const owner = getLocalDataOwner();
  return isLocalStorageMode() && owner !== null && (await readOrigin(owner)) === "elsewhere";
}

/**
 * After a failure photos pause. One that was just taken is tried all the same, unless an older one has to go first, and so
 * is what only deletes: no picture goes out for it.
 */
const isPausing = ({ road, asked }: Pass, entry: OutboxEntry, entries: OutboxEntry[]): boolean =>
  road === "photos" &&
  !asked &&
  !isFirstTry(entry.id) &&
  isResting(photosRestUntil, PHOTOS_REST_MS, now()) &&
  !rowOf(entry)?.deletes &&
  !isTakenBack(entry.id, entries);

const changedBy = (entry: OutboxEntry): string[] => rowOf(entry)?.things(entry.body) ?? [];
const totalOf = (entry: OutboxEntry) => rowOf(entry)?.total?.(entry.body) ?? null;
const isRefusedTooOften = ({ attempts = 0 }: OutboxEntry): boolean => attempts >= TRIES;

/** What a newer entry has to change to take the place of this one. */
const toOutdate = (entry: OutboxEntry): string[] =>
  rowOf(entry)?.outdatedBy?.(entry.body) ?? changedBy(entry);

/**
 * What only "Sync now" tries: entries that were refused too often, and those that need them. But one of these that changes
 * several things holds up what is newer: that may take the place of a part of it, and the rest would bring back the old.
 */
function leftAmong(entries: readonly OutboxEntry[]): ReadonlySet<string> {
  const refused = entries.filter(isRefusedTooOften);
  const needing = new Set(refused.flatMap(({ id }) => withAllThatGo(id, entries, true)));
  const single = entries.filter((one) => needing.has(one.id) && toOutdate(one).length === 1);
  return new Set([...refused, ...single].map(({ id }) => id));
}

async function runPass(pass: Pass): Promise<FlushOutcome> {
  const outcome: FlushOutcome = { sent: 0, dropped: 0, failed: false };
  const late: [OutboxRow<unknown>, unknown][] = [];
  const done = new Set<string>();
  let entries: OutboxEntry[] = [];
  let told = false;
  let isPlaceKnown = false;
  let areAllQueued = true;
  const begunAt = now();
  const changed = new Set<string>();

  const sendAll = async () => {
    await recallArrivals();
    if (pass.road === "photos") areAllQueued = await queueForgottenPhotos();
    for (;;) {
      entries = await correctedQueue();
      // Read before, so that what is left counts as waiting and has its next pass, also if the move fails.
      if (pass.road === "photos" && isMoveWaiting()) return;
      // Done here as well, it would be there twice once the data are on the server again. Until then it waits.
      const isLeftOpen = entries.some(mayHaveArrived) && (await areDataElsewhere());
      const left = leftAmong(entries);
      const question = {
        things: (one: OutboxEntry) => [one.id, ...changedBy(one)],
        total: totalOf,
        mine: (one: OutboxEntry) => isFor(pass, one) && !(isLeftOpen && mayHaveArrived(one)),
        pauses: (one: OutboxEntry) => isPausing(pass, one, entries),
        // One that was deleted since only has to leave the queue.
        isLeft: (one: OutboxEntry) => !pass.force && left.has(one.id) && !isTakenBack(one.id, entries),
        now: now(),
        done,
      };
      // What this phone carries out by itself waits for no connection, nor for what goes to the server. It doesn't rest
      // either: an earlier try can only reach the server now, and what was logged after it would be done before it.
      const entry =
        nextToSend(entries.filter(isDoneHere), {
          ...question,
          pauses: () => false,
          now: Number.POSITIVE_INFINITY,
        }) ?? (isBrowserOffline() ? null : nextToSend(entries, question));
      const row = entry && rowOf(entry);
      if (!row) return;
      if (!isPlaceKnown && !isDoneHere(entry)) {
        isPlaceKnown = true;
        if (await haveDataLeftServer()) continue;
      }
      if (!told && !isFirstTry(entry.id)) {
        told = true;
        publishOutboxFlushing(true);
      }
      done.add(entry.id);
      // What this pass has changed itself may be missing from a list that it has read before.
      const since = changedBy(entry).some((thing) => changed.has(thing)) ? now() : begunAt;
      for (const thing of changedBy(entry)) changed.add(thing);
      const result = await sendOne(entry, row, { entries, outcome, force: pass.force, since });
      if (result === "arrived late") late.push([row, entry.body]);
      if (result === "stop") return;
    }
  };

  // If the device's store fails, everything stays where it is.
  await duringSeries(sendAll).catch(() => {
    outcome.failed = true;
  });
  if (told) publishOutboxFlushing(false);
  // What this pass hasn't sent waits for the next one, unless it needs an entry that the other road is sending just now.
  for (const entry of entries)
    if (roadOf(entry) === pass.road && !hangsOnFirstTry(entry)) await letWait(entry.id);
  // Whoever is told that things have arrived should find them there. But what a move is still bringing can't be read before
  // the move has had its turn, and it waits for the end of this pass.
  const areRead = readAgainAfter(late);
  if (!readStorageMove()) await areRead;
  const count = await outboxCount().catch(() => 0);
  publishOutboxCount(count);
  if (count > 0 || !areAllQueued) sendAgainSoon();
  // A photo may have waited for its measurement.
  if (pass.road === "records" && done.size > 0 && entries.some((entry) => roadOf(entry) === "photos"))
    void startPass({ road: "photos", force: pass.force, asked: pass.asked });
  return outcome;
}

const hangsOnFirstTry = (entry: OutboxEntry): boolean =>
  awaitedBy(entry, new Set([...firstTryIds(), ...unfinished.keys()])).some((id) => id !== entry.id);

type Result = "arrived" | "arrived late" | "stays" | "stop";

interface Try {
  entries: OutboxEntry[];
  outcome: FlushOutcome;
  force: boolean;
  /** What was read since then does as well as a new reading. */
  since: number;
}

async function sendOne(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  { entries, ...pass }: Try,
): Promise<Result> {
  // Only the write itself can be refused: a reading before it, or the device's own store, just fails.
  let wentOut = false;
  try {
    if ((await row.isReady?.(entry.body)) === false) {
      await letWait(entry.id);
      return "stays";
    }
    const send = await prepare(entry, row, entries, pass.since);
    if (!send) {
      await letGo(entry.id);
      return "stays";
    }
    wentOut = true;
    const answer = await send();
    wentOut = false;
    const stays = row.kept && (await isLeftBehind(entry, answer));
    return await arrived(entry, row, stays ? await row.kept?.keepHere(entry.body) : answer, pass.outcome);
  } catch (error) {
    return await failed(entry, row, error, { ...pass, wentOut });
  }
}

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

/** Whether a move of the data waits for tries that may still arrive. */
export const areTriesUnderWay = createValueStore(false);

/** Settles when no try can arrive any more whose answer got lost. */
async function restsEnded(entries: readonly OutboxEntry[]): Promise<void> {
  const until = Math.max(0, ...entries.map(({ notes }) => notes?.restUntil ?? 0));
  if (isBrowserOffline() || !isResting(until, REST_MS, now())) return;
  areTriesUnderWay.set(true);
  await new Promise((done) => setTimeout(done, until - now()));
  areTriesUnderWay.set(false);
}

/**
 * Looks up on the server whatever went out without an answer, as its next try would do: what has arrived leaves the
 * queue. For moves, which would bring it a second time. To be called with both roads closed.
 */
export async function settleUnanswered(): Promise<void> {
  if (isLocalStorageMode()) return;
  const entries = await listOutbox();
  await restsEnded(entries);
  await recallArrivals();
  const ids = new Set(entries.map(({ id }) => id));
  const outcome: FlushOutcome = { sent: 0, dropped: 0, failed: false };
  const since = now();
  for (const entry of entries) {
    const row = rowOf(entry);
    if (!row) continue;
    const itself = await findItself(entry, row, since);
    if (itself) await arrived(entry, row, itself, outcome);
    // A deleted photo would come along, and the phone could only delete the copy that it leaves behind.
    const body = withIdsReplaced(entry.body, recordOfEntry);
    if (row.deletes && !row.device && namedIn(body, ids).length === 0)
      await arrived(entry, row, await row.send(body, { owner: entry.ownerId }), outcome);
  }
}

/** The corrections of a new record that it hasn't taken over yet, the oldest first. */
function correctionsOf({ id, notes }: OutboxEntry, entries: readonly OutboxEntry[]): OutboxEntry[] {
  const all = entries.filter((one) => rowOf(one)?.corrects && (one.body as { id?: string }).id === id);
  return all.slice(all.findIndex((one) => one.id === notes?.correctedBy) + 1);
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
async function correctedQueue(): Promise<OutboxEntry[]> {
  const entries = await listOutbox();
  const corrected = entries.flatMap((entry) => asCorrected(entry, entries) ?? []);
  if (corrected.length === 0) return entries;
  await rewriteOutbox(corrected);
  for (const entry of corrected) changeShown(entry);
  return listOutbox();
}

/** The record that an unanswered try of this entry has made. */
async function findItself(
  entry: OutboxEntry,
  { recognise }: OutboxRow<unknown>,
  since = now(),
): Promise<{ id?: string } | undefined> {
  if (!recognise || !entry.notes?.tried) return undefined;
  const body = withIdsReplaced(entry.body, recordOfEntry);
  const records = await recognise.read(body, { owner: entry.ownerId }, since);
  return (
    records.find((record) => recognise.isItself?.(record as never)) ??
    findArrived(records, entry, (record) => recognise.same(record as never, body))
  );
}

async function note(entry: OutboxEntry, notes: OutboxNotes): Promise<void> {
  noteOnShown(entry.id, notes);
  await noteOnOutbox(entry.id, notes);
}

/**
 * What an entry still has to do once the record with this id is gone; null if nothing is left, so that it goes too. A
 * photo goes to the record's heir, if it has one.
 */
function leftWithout(id: string, entry: OutboxEntry, heir?: string): unknown {
  if (namedIn(entry.body, new Set([id])).length === 0) return entry.body;
  const row = rowOf(entry);
  if (heir && row?.photo) return withIdsReplaced(entry.body, (named) => (named === id ? heir : null));
  return row?.without?.(entry.body, id) ?? null;
}

/**
 * Whether a new record needn't be sent, because its deletion waits in the queue too. It is sent all the same if it has a
 * photo, or if the deletion waits for something else, like the meal that takes its place: were that refused, the
 * deletion would be dropped, and the record has to be there.
 */
function isTakenBack(id: string, entries: OutboxEntry[]): boolean {
  const others = entries.filter((other) => other.id !== id);
  const deletion = others.find((other) => rowOf(other)?.deletes && (other.body as { id?: string }).id === id);
  if (!deletion || others.some((other) => rowOf(other)?.kept && leftWithout(id, other) === null))
    return false;
  const staying = new Set(others.filter((other) => leftWithout(id, other) !== null).map((other) => other.id));
  return awaitedBy(deletion, staying).length === 0;
}

/** Gives what sends the entry; null when it was deleted before it was ever sent. */
async function prepare(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  entries: OutboxEntry[],
  since: number,
): Promise<(() => Promise<unknown>) | null> {
  const options = { owner: entry.ownerId };
  const body = withIdsReplaced(entry.body, recordOfEntry);
  let knownIds = entry.notes?.knownIds;
  if (row.recognise) {
    const { cached, read, isItself } = row.recognise;
    const itself = await findItself(entry, row);
    if (itself) return async () => itself;
    if (isTakenBack(entry.id, entries)) return null;
    if (!knownIds) {
      const cache = shownOn();
      const records = (cache && cached(cache, body, entry.ownerId)) ?? (await read(body, options, since));
      const there = records.find((record) => isItself?.(record as never));
      if (there) return async () => there;
      knownIds = records.flatMap(({ id }) => id ?? []);
    }
  }
  const send = await requestOf(row, body, options);
  // Before it goes: were the app killed now, the next start would know nothing of a request that may still arrive.
  await note(entry, { ...(knownIds && { knownIds }), tried: true, restUntil: now() + REST_MS });
  return () => send().catch(unlessMissingHere);
}

/** The record to change has left this device, so there is nothing left to do. */
function unlessMissingHere(error: unknown): null {
  if (/not found on this device$/.test(String((error as Error | null)?.message))) return null;
  throw error;
}

const isOfThisDevice = (answer: unknown): boolean =>
  (answer as { local?: boolean } | null | undefined)?.local === true;

async function arrived(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  answer: unknown,
  outcome: FlushOutcome,
): Promise<Result> {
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
    void readAgainAfter([[row, entry.body]]);
    first.settle(answer);
    return "arrived";
  }
  if (entry.ownerId === getLocalDataOwner() && !isOfThisDevice(answer)) outcome.sent += 1;
  return "arrived late";
}

async function failed(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  error: unknown,
  { outcome, force, wentOut }: Omit<Try, "entries"> & { wentOut: boolean },
): Promise<Result> {
  const isPhoto = row.photo === true;
  const noAnswer = isGenuineNetworkError(error);
  const stops = noAnswer || isUnauthorizedError(error) || [408, 429].includes(failureStatus(error));
  const mayWait = !wentOut || stops || isLikelyNetworkError(error);
  const isRefused = !mayWait && !isServerError(error);
  const result = stops ? "stop" : "stays";
  // Without an answer, what was asked for could still take effect; any answer ends the rest.
  if (wentOut) await note(entry, { restUntil: noAnswer ? now() + REST_MS : 0 });

  if (roadOf(entry) === "photos" && !row.deletes && !isRefused) photosRestUntil = now() + PHOTOS_REST_MS;

  const first = firstTry(entry.id);
  const cache = shownOn();
  if (first && cache) void askWhoIsThere(cache, error);
  // The server can't keep photos: one that was just taken stays on the phone. One that has waited for a connection goes
  // on waiting, as its notice has promised.
  if (first && isPhoto && isPhotoStorageUnavailableError(error)) {
    await removeWithAll(entry.id, error);
    return result;
  }
  if (first && !first.countsAsSaved) {
    if (mayWait) await letWait(entry.id);
    else await removeWithAll(entry.id, error);
    return result;
  }
  const isCorrected = async () => correctionsOf(entry, await listOutbox()).length > 0;
  if (isRefused && (isPhoto || (first && !row.staysWhenRefused && !(await isCorrected())))) {
    await removeWithAll(entry.id, error);
    return result;
  }
  await letWait(entry.id);
  outcome.failed = true;
  if (isPhoto && isPhotoStorageUnavailableError(error)) outcome.noPhotoStorage = true;
  if (isRefused) {
    const tries = await bumpOutboxAttempts(entry.id);
    if (force && tries > TRIES && !row.staysWhenRefused && !(await isCorrected()))
      outcome.dropped += await removeWithAll(entry.id, error);
  }
  return result;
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
async function dropOutdated(newer: OutboxEntry): Promise<void> {
  const queue = await listOutbox();
  const at = queue.findIndex(({ id }) => id === newer.id);
  const left = leftAmong(queue);
  for (const one of queue.slice(0, Math.max(0, at)))
    if (left.has(one.id) && isOutdatedBy(newer, one)) await letGo(one.id, newer.id);
}

/** Drops what was never sent, or never taken. Entries that name it keep what they have to do besides. */
export async function letGo(id: string, heir?: string): Promise<void> {
  const queue = await listOutbox();
  const changed = queue.flatMap((entry) => {
    const body = leftWithout(id, entry, heir);
    return body === null || body === entry.body ? [] : { ...entry, body };
  });
  await rewriteOutbox(changed);
  for (const entry of changed) changeShown(entry);
  await removeWithAll(id, null);
}

const newLogsOf = ({ body }: OutboxEntry): string[] => (body as WithNewLogs | undefined)?.newLogs ?? [];

/** Meals that were logged as a part of something that was refused. */
async function takeBackLogs(ids: readonly string[]): Promise<void> {
  const type = "nutrition.deleteLog";
  showWaiting(await enqueueTogether(ids.map((id) => ({ type, body: { id } }))));
}

/** Takes an entry out of the queue with all that need it. Whoever was told that it is saved hears why it isn't. */
async function removeWithAll(id: string, reason: unknown): Promise<number> {
  const queue = await listOutbox();
  const lost = withAllThatGo(id, queue, reason !== null);
  const newLogs = queue.filter((one) => lost.includes(one.id)).flatMap(newLogsOf);
  const isOfOneChange = (entry: OutboxEntry) =>
    reason !== null && newLogsOf(entry).some((log) => newLogs.includes(log));
  const gone = queue.filter((one) => lost.includes(one.id) || isOfOneChange(one));
  const ids = gone.map((one) => one.id);
  const isDeleted = (entry: OutboxEntry) => reason === null && entry.id === id;
  for (const entry of gone) if (!isDeleted(entry)) await rowOf(entry)?.kept?.keepHere(entry.body);
  await removeOutbox(ids);
  for (const entry of gone) {
    takeBackShown(entry.id);
    forgetArrival(entry.id);
    const first = endFirstTry(entry.id);
    const row = rowOf(entry);
    // To delete what never came to be is no failure, and of a change in several parts one piece of news is enough.
    const isSilent = entry.id !== id && (row?.deletes || entry.after || newLogsOf(entry).length > 0);
    if (isSilent || (reason === null && !(row?.kept && entry.id !== id))) first?.settle(null);
    else if (first && !first.countsAsSaved) first.refuse(reason);
    else if (row?.kept) tellPhotoStays(entry);
    else if (first && row && reason !== null) tellRefusal(entry, row, reason);
  }
  const orphans = new Set(newLogs.filter((log) => !ids.includes(log)));
  // A corrected meal that this phone has stored by itself stays: the one that it replaces may be deleted by now.
  if (reason !== null && orphans.size > 0 && !isLocalStorageMode()) await takeBackLogs([...orphans]);
  return ids.length;
}
