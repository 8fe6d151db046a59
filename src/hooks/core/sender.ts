import type { QueryClient } from "@tanstack/react-query";
import {
  isBrowserOffline,
  isGenuineNetworkError,
  isLikelyNetworkError,
  isServerError,
  isUnauthorizedError,
} from "@/data/device/failure-kinds";
import {
  bumpOutboxAttempts,
  countAsWaiting,
  listOutbox,
  noteOnOutbox,
  type OutboxEntry,
  onOutboxRoad,
  outboxCount,
  publishOutboxCount,
  publishOutboxFlushing,
  removeOutbox,
  syncedServerIds,
} from "@/data/device/outbox";
import { isPhotoStorageUnavailableError } from "@/data/device/pending-photos";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { now } from "@/platform/clock";
import { type Change, changesOn } from "./changes";
import { OUTBOX } from "./outbox";
import { namedIn, nextToSend, TRIES, withAllThatName, withIdsReplaced } from "./outbox-order";
import type { OutboxRow, QueuedWriteResult } from "./outbox-row";
import { refresh } from "./refresh";

// The one road for every write that can wait: an entry is stored, shows, and is then sent, the oldest first.

const REST_MS = 60_000;
const AGAIN_MS = 30_000;
const BEHIND_OTHERS_MS = 3_000;

type Road = "records" | "photos";

/** What became of the entries that had waited. */
export interface FlushOutcome {
  sent: number;
  photos: number;
  dropped: number;
  failed: boolean;
}

interface Listener {
  settle: (answer: unknown) => void;
  refuse: (error: unknown) => void;
}

let client: QueryClient | null = null;
const laid = new Map<string, Change>();
const listeners = new Map<string, Listener>();
const nextPass: Record<Road, Pass | null> = { records: null, photos: null };
let timer: ReturnType<typeof setTimeout> | undefined;

const rowOf = (entry: Pick<OutboxEntry, "type">): OutboxRow<unknown> | undefined =>
  (OUTBOX as Partial<Record<string, unknown>>)[entry.type] as OutboxRow<unknown> | undefined;

/** Tells the queue on which cache its changes show. */
export function connectOutbox(to: QueryClient): void {
  client = to;
}

/** Reads again what a write has changed. */
export async function readAgain<Body>({ refresh: after }: OutboxRow<Body>, body: Body): Promise<void> {
  if (client) await refresh(client, typeof after === "function" ? after(body) : after);
}

function show(entry: OutboxEntry, waiting: boolean): void {
  const row = rowOf(entry);
  if (!client || !row?.patch || laid.has(entry.id)) return;
  const { patch } = row;
  laid.set(
    entry.id,
    changesOn(client).lay((cache) => patch(cache, entry.body, entry), { waiting }),
  );
}

/** Lays what still waits for the signed-in account over the cache again, after a start or a sign-in. */
export async function showWaitingEntries(): Promise<void> {
  for (const entry of await listOutbox()) show(entry, true);
}

/** Forgets what showed for an account that has left; its entries stay. */
export function hideWaitingEntries(): void {
  laid.clear();
  for (const [id, { settle }] of listeners) settle(savedOffline(id));
  listeners.clear();
}

const savedOffline = (id: string): QueuedWriteResult => ({ offline: true, queued: true, outboxEntryId: id });

/** Sends a stored entry and waits for its outcome; one that has to wait answers "saved offline". */
export async function sendAndWait(entry: OutboxEntry): Promise<unknown> {
  show(entry, false);
  return new Promise((settle, refuse) => {
    const behind = setTimeout(() => void letWait(entry.id), BEHIND_OTHERS_MS);
    const end =
      <Value>(done: (value: Value) => void) =>
      (value: Value) => {
        clearTimeout(behind);
        listeners.delete(entry.id);
        done(value);
      };
    listeners.set(entry.id, { settle: end(settle), refuse: end(refuse) });
    if (isBrowserOffline()) void letWait(entry.id);
    else void flushOutbox({ road: rowOf(entry)?.photo ? "photos" : "records" });
  });
}

/** From now on the entry waits like any other, and whoever made it is told so. One under way gets its time. */
async function letWait(id: string, underWay = false): Promise<void> {
  const listener = listeners.get(id);
  if (!listener || (sending.has(id) && !underWay)) return;
  const change = laid.get(id);
  if (client && change) changesOn(client).setWaiting(change, true);
  await countAsWaiting(id);
  listener.settle(savedOffline(id));
  sendAgainSoon();
}

const sending = new Set<string>();

interface Pass {
  force: boolean;
  outcome?: Promise<FlushOutcome>;
}

/** Sends what can go. Passes of one road follow each other; who asks during one gets the next. */
export function flushOutbox({ force = false, road = "records" as Road } = {}): Promise<FlushOutcome> {
  const next = nextPass[road];
  if (next?.outcome) {
    next.force ||= force;
    return next.outcome;
  }
  const pass: Pass = { force };
  nextPass[road] = pass;
  pass.outcome = onOutboxRoad(road, () => {
    nextPass[road] = null;
    return runPass(road, pass.force);
  });
  return pass.outcome;
}

function sendAgainSoon(): void {
  if (timer) return;
  timer = setTimeout(() => {
    timer = undefined;
    void flushOutbox();
    void flushOutbox({ road: "photos" });
  }, AGAIN_MS);
}

async function runPass(road: Road, force: boolean): Promise<FlushOutcome> {
  const outcome: FlushOutcome = { sent: 0, photos: 0, dropped: 0, failed: false };
  const done = new Set<string>();
  const mine = (entry: OutboxEntry) => {
    const row = rowOf(entry);
    if (!row || Boolean(row.photo) !== (road === "photos")) return false;
    // What the device carries out itself is not the server's business.
    return !(row.device && isLocalStorageMode());
  };
  const things = (entry: OutboxEntry) => [entry.id, ...(rowOf(entry)?.things(entry.body) ?? [])];
  let told = false;
  let entries: OutboxEntry[] = [];
  try {
    while (!isBrowserOffline()) {
      entries = await listOutbox();
      const entry = nextToSend(entries, { things, mine, now: now(), force, done });
      if (!entry) break;
      if (!told && !listeners.has(entry.id)) {
        told = true;
        publishOutboxFlushing(true);
      }
      done.add(entry.id);
      if ((await sendOne(entry, entries, { outcome, force })) === "stop") break;
    }
  } finally {
    if (told) publishOutboxFlushing(false);
    // What this pass has left behind waits for another; nobody should sit before a spinner for it.
    for (const { id } of entries.filter(mine)) await letWait(id);
    const count = await outboxCount().catch(() => 0);
    publishOutboxCount(count);
    if (count > 0) sendAgainSoon();
  }
  return outcome;
}

/** A reading before a write has failed: the write was not tried, so it can't have been refused. */
class NotTried extends Error {
  constructor(readonly reason: unknown) {
    super("The record could not be read before the write");
  }
}

const reading = <Value>(read: Promise<Value>): Promise<Value> =>
  read.catch((error) => {
    throw new NotTried(error);
  });

async function sendOne(
  entry: OutboxEntry,
  entries: OutboxEntry[],
  { outcome, force }: { outcome: FlushOutcome; force: boolean },
): Promise<"go on" | "stop"> {
  const row = rowOf(entry);
  if (!row) return "go on";
  const change = laid.get(entry.id);
  if (client && change) changesOn(client).setWaiting(change, false);
  sending.add(entry.id);
  try {
    const answer = await tryToSend(entry, row, entries);
    await arrived(entry, row, answer, outcome);
    return "go on";
  } catch (error) {
    return await failed(entry, error, { outcome, force });
  } finally {
    sending.delete(entry.id);
  }
}

const NEVER_SENT = Symbol("taken back before it was sent");

async function tryToSend(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  entries: OutboxEntry[],
): Promise<unknown> {
  const options = { owner: entry.ownerId };
  const body = withIdsReplaced(entry.body, await syncedServerIds());
  const { recognise, renew } = row;

  if (recognise) {
    const knownIds = entry.notes?.knownIds;
    if (entry.notes?.tried && knownIds) {
      const others = new Set([...knownIds, ...(await syncedServerIds()).values()]);
      const records = await reading(recognise.read(body, options));
      const itself = records.find(
        (record) => record.id && !others.has(record.id) && recognise.same(record as never, body),
      );
      if (itself) return itself;
    }
    const takenBack = entries.some(
      (other) => rowOf(other)?.deletes && namedIn(other.body, new Set([entry.id])).length > 0,
    );
    if (takenBack) return NEVER_SENT;
    if (!knownIds) {
      const records =
        (client && recognise.cached(client, body)) ?? (await reading(recognise.read(body, options)));
      const ids = records.flatMap(({ id }) => (id ? [id] : []));
      await noteOnOutbox(entry.id, { knownIds: ids, tried: true });
    }
  }
  if (!renew) return row.send(body, options);
  const newest = await reading(renew.read(body, options));
  const request = renew.form(body, newest as never);
  return request === null ? newest : row.send(request as never, options);
}

async function arrived(
  entry: OutboxEntry,
  row: OutboxRow<unknown>,
  answer: unknown,
  outcome: FlushOutcome,
): Promise<void> {
  const change = laid.get(entry.id);
  if (answer === NEVER_SENT) {
    await remove(withAllThatName(entry.id, await listOutbox()), undefined);
    return;
  }
  const serverId = row.createdId?.(answer) ?? null;
  await removeOutbox(entry.id, serverId ? { serverId } : undefined);
  laid.delete(entry.id);
  if (client) {
    const { saved } = row;
    if (change) changesOn(client).keep(change, saved && ((cache) => saved(cache, answer, entry.body, entry)));
    const again = readAgain(row, entry.body);
    // Whoever is told that things have arrived should find them there.
    if (!listeners.has(entry.id)) await again.catch(() => undefined);
  }
  const listener = listeners.get(entry.id);
  if (listener) listener.settle(answer);
  else if (row.photo) outcome.photos += 1;
  if (!listener) outcome.sent += 1;
}

const statusOf = (error: unknown): number => Number((error as { status?: unknown } | null)?.status) || 0;

async function failed(
  entry: OutboxEntry,
  error: unknown,
  { outcome, force }: { outcome: FlushOutcome; force: boolean },
): Promise<"go on" | "stop"> {
  const cause = error instanceof NotTried ? error.reason : error;
  const change = laid.get(entry.id);
  if (client && change) changesOn(client).setWaiting(change, true);
  const isAwaited = listeners.has(entry.id);
  const row = rowOf(entry);

  const noAnswer = isGenuineNetworkError(cause);
  const stops = noAnswer || isUnauthorizedError(cause) || [408, 429].includes(statusOf(cause));
  // A server that can't keep photos is no reason to wait: whoever made this one keeps it on the device.
  const cannotKeep = isAwaited && isPhotoStorageUnavailableError(cause);
  const waits =
    !cannotKeep &&
    (stops || error instanceof NotTried || isLikelyNetworkError(cause) || Boolean(row?.photo && !isAwaited));
  if (noAnswer && !(error instanceof NotTried))
    await noteOnOutbox(entry.id, { tried: true, restUntil: now() + REST_MS });

  if (isAwaited) {
    if (waits) await letWait(entry.id, true);
    else await remove(withAllThatName(entry.id, await listOutbox()), error);
    return stops ? "stop" : "go on";
  }
  outcome.failed = true;
  if (!waits && !isServerError(cause)) {
    const tries = await bumpOutboxAttempts(entry.id);
    if (force && tries > TRIES) {
      const gone = withAllThatName(entry.id, await listOutbox());
      await remove(gone, error);
      outcome.dropped += gone.length;
    }
  }
  return stops ? "stop" : "go on";
}

/** Takes entries and what they showed away; who still waits for one of them hears why. */
async function remove(ids: string[], reason: unknown): Promise<void> {
  await removeOutbox(ids);
  for (const id of ids) {
    const change = laid.get(id);
    laid.delete(id);
    if (client && change) changesOn(client).takeBack(change);
    const listener = listeners.get(id);
    if (reason === undefined) listener?.settle(null);
    else listener?.refuse(reason);
  }
}
