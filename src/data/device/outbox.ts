import { isoNow, now } from "@/platform/clock";
import { phoneId } from "@/platform/device-info";
import { emitAppEvent } from "@/platform/events";
import { randomId } from "@/platform/random";
import { serially } from "@/platform/serially";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { getLocalDataOwner, requireLocalDataOwner } from "./data-owner";
import { unlessFull } from "./full-phone";
import { noteLoss } from "./lost-data";
import { createStore, getMany, setTogether } from "./stores";

/** The kinds of write that can wait for a connection. */
export type OutboxType =
  | "dailyLogs.upsert"
  | "nutrition.log"
  | "nutrition.deleteLog"
  | "nutrition.logSupplement"
  | "nutrition.setAdherence"
  | "nutrition.upsertProfile"
  | "workoutLogs.create"
  | "workoutLogs.update"
  | "body.addMeasurement"
  | "body.updateMeasurement"
  | "body.deleteMeasurement"
  | "body.uploadPhoto"
  | "body.deletePhoto"
  | "consent.save";

/** A write that has not arrived yet. It belongs to the account that made it and is sent for nobody else. */
export interface OutboxEntry<Body = unknown> {
  id: string;
  ownerId: string;
  type: OutboxType;
  body: Body;
  /** The entries that have to arrive first. If one of them is refused, this one goes with it. */
  after?: readonly string[];
  createdAt: string;
  attempts?: number;
  lastError?: null;
  /** What the sender notes for itself between two tries. */
  notes?: OutboxNotes;
}

export interface OutboxNotes {
  /** Server ids that stood in the list before the first try: an equal record with another id is this one. */
  knownIds?: string[];
  /** It went out at least once, and may have arrived although nothing came back. */
  tried?: boolean;
  /** In place of known ids: an equal record that is younger than this moment is this one. */
  youngerThan?: string;
  /** The last correction that it took over after a refusal. */
  correctedBy?: string;
  /** The next try comes no earlier: the last one had no answer, and may still arrive. */
  restUntil?: number;
}

const PHONE = "korvane.outboxPhone";
const QUEUE = "queue";
const SYNCED = "synced";
const ARRIVED = "arrived";
/** Whose the queue is, should a damaged file no longer give it. */
const OWNERS = "owners";
const store = createStore(
  "korvane-offline-outbox",
  "v1",
  `SELECT json_each.value AS owner FROM $table AS kept, json_each(kept.value) WHERE kept.key = '${OWNERS}'
    UNION SELECT json_extract(json_each.value, '$.ownerId')
    FROM $table AS kept, json_each(kept.value) WHERE kept.key = '${QUEUE}'`,
);
const SYNCED_KEPT = 1000;
/** By then what has arrived stands in the saved copy of the server's data, which is a second behind. */
const ARRIVED_KEPT_MS = 10_000;

/** Entry ids and the server ids that sending them created. */
type Synced = [entryId: string, serverId: string][];

/** Entries that have arrived lately, and when. */
type Arrived = [entry: OutboxEntry, at: number][];

// Entries whose outcome a screen is still waiting for. They are no backlog yet, so they aren't counted.
const awaited = new Set<string>();

interface Stored {
  queue: OutboxEntry[];
  synced: Synced;
  arrived: Arrived;
}

// The sender looks into the queue several times for each entry. Nothing else writes to it, so it is read only once.
let stored: Promise<Stored> | undefined;

function read(): Promise<Stored> {
  if (!stored) {
    const reading = getMany([QUEUE, SYNCED, OWNERS, ARRIVED], store).then(
      async ([queue, synced, owners, arrived]) => {
        if (typeof queue === "string") await giveUpSpoiled(owners);
        return {
          queue: await onThisPhone(Array.isArray(queue) ? queue : []),
          synced: Array.isArray(synced) ? synced : [],
          arrived: Array.isArray(arrived) ? arrived : [],
        };
      },
    );
    stored = reading;
    reading.catch(() => {
      stored = undefined;
    });
  }
  return stored;
}

/** A damaged queue is no JSON any more. It is emptied, and those whose entries it held hear of it. */
async function giveUpSpoiled(owners: unknown): Promise<void> {
  noteLoss(Array.isArray(owners) ? owners : null);
  await setTogether([[QUEUE, []]], store).catch(unlessFull);
}

/**
 * A new phone gets the queue with the old one's backup. What waited there may have gone out since, so each entry counts as
 * tried, and is looked up first.
 */
async function onThisPhone(queue: OutboxEntry[]): Promise<OutboxEntry[]> {
  const phone = phoneId();
  const before = readDeviceItem(PHONE);
  if (!phone || phone === before) return queue;
  const marked = queue.map((entry) => ({
    ...entry,
    notes: { youngerThan: entry.createdAt, ...entry.notes, tried: true },
  }));
  try {
    if (before && queue.length > 0) await setTogether([[QUEUE, marked]], store);
    writeDeviceItem(PHONE, phone);
  } catch (error) {
    // The next start marks them again.
    unlessFull(error);
  }
  return before ? marked : queue;
}

const readAll = async (): Promise<OutboxEntry[]> => (await read()).queue;
const readSynced = async (): Promise<Synced> => (await read()).synced;

/** Writes what is given in one step. To be called in the queue's turn. */
async function write(next: Partial<Stored>): Promise<void> {
  const before = await read();
  const pairs: [string, unknown][] = [];
  if (next.queue)
    pairs.push([QUEUE, next.queue], [OWNERS, [...new Set(next.queue.map(({ ownerId }) => ownerId))]]);
  if (next.synced) pairs.push([SYNCED, next.synced]);
  if (next.arrived) pairs.push([ARRIVED, next.arrived]);
  await setTogether(pairs, store);
  stored = Promise.resolve({ ...before, ...next });
}

/** Reading, changing and writing the queue is one step; nothing that overlaps gets lost. */
function change<Result>(
  job: (all: OutboxEntry[]) => Promise<[OutboxEntry[], Result]> | [OutboxEntry[], Result],
): Promise<Result> {
  return serially("outbox", async () => {
    const [queue, result] = await job(await readAll());
    await write({ queue });
    return result;
  });
}

const ofOwner = (entries: OutboxEntry[], owner = getLocalDataOwner()) =>
  entries.filter((entry) => entry.ownerId === owner);
const backlog = (entries: OutboxEntry[]) => ofOwner(entries).filter((entry) => !awaited.has(entry.id));

export type NewEntry<Body = unknown> = Pick<OutboxEntry<Body>, "type" | "body" | "after" | "notes"> & {
  id?: string;
};

interface NewEntryOptions<Body> {
  /** It counts as waiting only from `countAsWaiting` on. */
  awaited?: boolean;
  /** Hears of each entry before the device has stored it. */
  onMade?: (entry: OutboxEntry<Body>) => void;
}

// Each writing takes its time on a busy phone, and the app may be closed at any moment: what is entered until the next one
// begins goes along with it.
let nextWriting: { entries: OutboxEntry[]; count: Promise<number> } | null = null;

function append(entries: readonly OutboxEntry[]): Promise<number> {
  if (!nextWriting) {
    const added: OutboxEntry[] = [];
    const count = change((all) => {
      nextWriting = null;
      const next = [...all, ...added];
      return [next, backlog(next).length];
    });
    // Where the queue can't even be read, the next entry tries anew.
    count.catch(() => {
      nextWriting = null;
    });
    nextWriting = { entries: added, count };
  }
  nextWriting.entries.push(...entries);
  return nextWriting.count;
}

/** Appends writes of the signed-in account in one step: all of them are stored, or none. */
export async function enqueueTogether<Body>(
  writes: readonly NewEntry<Body>[],
  { awaited: isAwaited, onMade }: NewEntryOptions<Body> = {},
): Promise<OutboxEntry<Body>[]> {
  const entries = writes.map(
    ({ id, type, body, after, notes }): OutboxEntry<Body> => ({
      id: id ?? randomId("outbox"),
      ownerId: requireLocalDataOwner(),
      type,
      body,
      createdAt: isoNow(),
      ...(after && { after }),
      ...(notes && { notes }),
    }),
  );
  for (const entry of entries) {
    if (isAwaited) awaited.add(entry.id);
    onMade?.(entry);
  }
  publishOutboxCount(await append(entries));
  return entries;
}

export async function enqueueOutbox<Body>(
  write: NewEntry<Body>,
  options?: NewEntryOptions<Body>,
): Promise<OutboxEntry<Body>> {
  const [entry] = await enqueueTogether([write], options);
  return entry as OutboxEntry<Body>;
}

/** The writes of the signed-in account, the oldest first. */
export const listOutbox = async (): Promise<OutboxEntry[]> => ofOwner(await readAll());

/** How many writes of the signed-in account wait. */
export const outboxCount = async (): Promise<number> => backlog(await readAll()).length;

/** From now on the entry counts as waiting: whoever made it was told that it is saved offline. */
export async function countAsWaiting(id: string): Promise<void> {
  if (awaited.delete(id)) publishOutboxCount(await outboxCount());
}

interface Removal {
  /** The record that sending it created: what still names the entry finds it. */
  serverId?: string | null;
  /** The entry itself, if it has arrived: see `arrivedSince`. */
  arrived?: OutboxEntry;
}

/** Takes entries out of the queue. What has to be known of them afterwards is stored in the same step. */
export async function removeOutbox(
  id: string | string[],
  { serverId, arrived }: Removal = {},
): Promise<OutboxEntry[]> {
  const gone = new Set([id].flat());
  const remaining = await serially("outbox", async () => {
    const queue = (await readAll()).filter((entry) => !gone.has(entry.id));
    const synced = serverId && withSynced(await readSynced(), [...gone], serverId);
    const lately = await readArrived(now() - ARRIVED_KEPT_MS);
    // The sender's notes, with the ids of a long list in them, serve nobody any more.
    if (arrived) lately.push([{ ...arrived, notes: undefined }, now()]);
    await write({ queue, ...(synced && { synced }), ...(arrived && { arrived: lately }) });
    return queue;
  });
  for (const entryId of gone) awaited.delete(entryId);
  publishOutboxCount(backlog(remaining).length);
  return ofOwner(remaining);
}

/** Those since a moment. Later ones than now are from before the clock was set back. */
const readArrived = async (since: number): Promise<Arrived> =>
  (await read()).arrived.filter(([, at]) => since <= at && at <= now());

/**
 * What has arrived since a moment, the oldest first. The saved copy of what was read may still lack it: the app may be
 * closed between the two.
 */
export const arrivedSince = async (moment: number): Promise<OutboxEntry[]> =>
  ofOwner((await readArrived(moment)).map(([entry]) => entry));

/** For a sign-out: the server can give it again. */
export const forgetArrived = (): Promise<void> =>
  serially("outbox", async () => {
    if ((await read()).arrived.length > 0) await write({ arrived: [] });
  });

/** Programs made here and their days are few, and a backup may name them by their old ids years later. */
const isOfPlan = ([id]: Synced[number]): boolean => id.startsWith("local-");

function withSynced(synced: Synced, entryIds: string[], serverId: string): Synced {
  const all = [
    ...synced.filter(([entryId]) => !entryIds.includes(entryId)),
    ...entryIds.map((entryId): Synced[number] => [entryId, serverId]),
  ];
  return [...all.filter(isOfPlan), ...all.filter((pair) => !isOfPlan(pair)).slice(-SYNCED_KEPT)];
}

/** Lets entries ask for something else than before. */
export const rewriteOutbox = (changed: readonly OutboxEntry[]): Promise<void> =>
  change((all) => [all.map((entry) => changed.find(({ id }) => id === entry.id) ?? entry), undefined]);

/** Changes what the sender notes on an entry. */
export const noteOnOutbox = (id: string, notes: OutboxNotes): Promise<void> =>
  change((all) => [
    all.map((entry) => (entry.id === id ? { ...entry, notes: { ...entry.notes, ...notes } } : entry)),
    undefined,
  ]);

/** Counts a failed try; answers how many there were, 0 for an unknown entry. */
export const bumpOutboxAttempts = (id: string): Promise<number> =>
  change((all) => {
    let attempts = 0;
    const changed = all.map((entry) => {
      if (entry.id !== id) return entry;
      attempts = (Number(entry.attempts) || 0) + 1;
      return { ...entry, attempts, lastError: entry.lastError ?? null };
    });
    return [changed, attempts];
  });

/** Deletes what waits for an account, the signed-in one if none is named. */
export async function clearOutbox(owner = getLocalDataOwner()): Promise<void> {
  // What is entered from now on stays.
  nextWriting = null;
  await change((all) => [all.filter((entry) => entry.ownerId !== owner), undefined]);
  publishOutboxCount(await outboxCount());
}

export const rememberSyncedServerId = (entryId: string, serverId: string): Promise<void> =>
  serially("outbox", async () => {
    if (entryId && serverId) await write({ synced: withSynced(await readSynced(), [entryId], serverId) });
  });

/** All known pairs of an entry's id and the id that the server gave to its record. */
export const syncedServerIds = async (): Promise<ReadonlyMap<string, string>> => new Map(await readSynced());

/** The id that the server gave to the record an entry created, also in an earlier run; null when unknown. */
export async function syncedServerIdFor(entryId: string): Promise<string | null> {
  return (await readSynced()).find(([id]) => id === entryId)?.[1] ?? null;
}

/** Settles when everything that was entered so far stands on the device. */
export const outboxWritten = (): Promise<void> => serially("outbox", async () => undefined);

/** Photos are slow, so they have a road of their own; on each, one thing happens at a time. */
export const onOutboxRoad = <Result>(
  road: "records" | "photos",
  job: () => Promise<Result>,
): Promise<Result> => serially(`outbox-road ${road}`, job);

let movesWaiting = 0;

/** Photos may take many minutes: a pass over them ends after the next one if a move waits for its turn. */
export const isMoveWaiting = (): boolean => movesWaiting > 0;

/** Moving the data between server and device closes both roads: nothing is sent meanwhile. */
export const withOutboxLock = <Result>(job: () => Promise<Result>): Promise<Result> => {
  movesWaiting += 1;
  return onOutboxRoad("records", () =>
    onOutboxRoad("photos", () => {
      movesWaiting -= 1;
      return job();
    }),
  );
};

export const publishOutboxCount = (count: unknown): void =>
  emitAppEvent("korvane:outbox-count", { count: Number(count) || 0 });

export const publishOutboxFlushing = (flushing: unknown): void =>
  emitAppEvent("korvane:outbox-flushing", { flushing: Boolean(flushing) });

/** Asks the sender for a pass that leaves nothing out. */
export const requestOutboxFlush = (): void => emitAppEvent("korvane:flush-outbox");
