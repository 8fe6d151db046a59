import { askBeforeUnload } from "@/platform/browser-back";
import { isoNow, now } from "@/platform/clock";
import { phoneId } from "@/platform/device-info";
import { emitAppEvent } from "@/platform/events";
import { randomId } from "@/platform/random";
import { isDatabasePersistent } from "@/platform/storage/database";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { serially } from "../serially";
import { getLocalDataOwner, requireLocalDataOwner } from "./data-owner";
import { ignoreFullDisk } from "./full-disk";
import { noteLoss } from "./lost-data";
import { createStore, getMany, setTogether } from "./stores";

// The queue of writes that the server doesn't have yet. `sync/sending/sender.ts` sends them. Until an entry has
// arrived, it may be the only copy of what was entered.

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

/** A pending write. It is sent only for the account that made it. */
export interface OutboxEntry<Body = unknown> {
  id: string;
  ownerId: string;
  type: OutboxType;
  body: Body;
  /**
   * Dependencies: ids of the entries that have to arrive first. If one of them is refused, this one is removed with it.
   */
  after?: readonly string[];
  createdAt: string;
  attempts?: number;
  lastError?: null;
  /** The sender's state, kept between two tries. */
  notes?: OutboxNotes;
}

export interface OutboxNotes {
  /** Server ids listed before the first try: an equal record with another id is the one that this entry created. */
  knownIds?: string[];
  /** Sent at least once, so it may have arrived even without a response. */
  tried?: boolean;
  /** Used if `knownIds` is missing: an equal record created after this time is the one that this entry created. */
  youngerThan?: string;
  /** The last correction merged into it after a refusal. */
  correctedBy?: string;
  /** End of the cooldown after a try without a response, which may still arrive. */
  restUntil?: number;
}

const PHONE = "korvane.outboxPhone";
const QUEUE = "queue";
const SYNCED = "synced";
const ARRIVED = "arrived";
/** The owners of the queued entries, stored apart in case a damaged file loses the queue itself. */
const OWNERS = "owners";
const store = createStore(
  "korvane-offline-outbox",
  "v1",
  `SELECT json_each.value AS owner FROM $table AS kept, json_each(kept.value) WHERE kept.key = '${OWNERS}'
    UNION SELECT json_extract(json_each.value, '$.ownerId')
    FROM $table AS kept, json_each(kept.value) WHERE kept.key = '${QUEUE}'`,
);
const SYNCED_KEPT = 1000;
/** After this time the persisted query cache, which is a second behind, contains what has arrived. */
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

// Cached: the sender reads the queue several times for each entry, and nothing else writes to the store.
let stored: Promise<Stored> | undefined;

function read(): Promise<Stored> {
  if (!stored) {
    const reading = getMany([QUEUE, SYNCED, OWNERS, ARRIVED], store).then(
      async ([queue, synced, owners, arrived]) => {
        if (typeof queue === "string") await emptyDamagedQueue(owners);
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

/** Empties a damaged queue, which is no valid JSON any more, and notes the loss for the owners of its entries. */
async function emptyDamagedQueue(owners: unknown): Promise<void> {
  noteLoss(Array.isArray(owners) ? owners : null, "outbox");
  await setTogether([[QUEUE, []]], store).catch(ignoreFullDisk);
}

/**
 * Android copies the queue to a new phone. The old phone may have sent the entries since, so all are marked as tried,
 * to be deduplicated.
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
    ignoreFullDisk(error);
  }
  return before ? marked : queue;
}

const readAll = async (): Promise<OutboxEntry[]> => (await read()).queue;
const readSynced = async (): Promise<Synced> => (await read()).synced;

/** Writes the given parts atomically. Call it only within `serially("outbox", …)`. */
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

/** Read-modify-write of the queue under a mutex, so that no concurrent change gets lost. */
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
  /** Counted as pending only after `countAsWaiting`. */
  awaited?: boolean;
  /** Called with each entry before it is stored. */
  onMade?: (entry: OutboxEntry<Body>) => void;
}

// Batches the entries made until the next write begins: on a busy phone a write is slow, and the app may be closed at
// any moment.
let nextWriting: { entries: OutboxEntry[]; count: Promise<number> } | null = null;

function append(entries: readonly OutboxEntry[]): Promise<number> {
  if (!nextWriting) {
    const added: OutboxEntry[] = [];
    const count = change((all) => {
      nextWriting = null;
      const next = [...all, ...added];
      return [next, backlog(next).length];
    });
    // If the queue can't be read, the job above never runs: the next entry starts a new batch.
    count.catch(() => {
      nextWriting = null;
    });
    nextWriting = { entries: added, count };
  }
  nextWriting.entries.push(...entries);
  return nextWriting.count;
}

/** Appends writes of the signed-in account atomically. */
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

/** The number of pending writes of the signed-in account. */
export const outboxCount = async (): Promise<number> => backlog(await readAll()).length;

/** Counts the entry as pending from now on: its caller was told that it is saved offline. */
export async function countAsWaiting(id: string): Promise<void> {
  if (awaited.delete(id)) publishOutboxCount(await outboxCount());
}

interface Removal {
  /** The id of the record that it created, to resolve references to the entry's id. */
  serverId?: string | null;
  /** The entry itself, if it has arrived: see `arrivedSince`. */
  arrived?: OutboxEntry;
}

/** Removes entries from the queue. Their server id and their arrival are stored in the same write. */
export async function removeOutbox(
  id: string | string[],
  { serverId, arrived }: Removal = {},
): Promise<OutboxEntry[]> {
  const gone = new Set([id].flat());
  const remaining = await serially("outbox", async () => {
    const queue = (await readAll()).filter((entry) => !gone.has(entry.id));
    const synced = serverId && withSynced(await readSynced(), [...gone], serverId);
    const lately = await readArrived(now() - ARRIVED_KEPT_MS);
    // Without the sender's notes, which may contain the ids of a long list.
    if (arrived) lately.push([{ ...arrived, notes: undefined }, now()]);
    await write({ queue, ...(synced && { synced }), ...(arrived && { arrived: lately }) });
    return queue;
  });
  for (const entryId of gone) awaited.delete(entryId);
  publishOutboxCount(backlog(remaining).length);
  return ofOwner(remaining);
}

/** What has arrived since a moment. Times in the future, from before the clock was set back, don't count. */
const readArrived = async (since: number): Promise<Arrived> =>
  (await read()).arrived.filter(([, at]) => since <= at && at <= now());

/**
 * Entries that have arrived since a moment, oldest first. The persisted query cache may still lack them, if the app was
 * closed before it was written.
 */
export const arrivedSince = async (moment: number): Promise<OutboxEntry[]> =>
  ofOwner((await readArrived(moment)).map(([entry]) => entry));

/** For a sign-out: the server has these records. */
export const forgetArrived = (): Promise<void> =>
  serially("outbox", async () => {
    if ((await read()).arrived.length > 0) await write({ arrived: [] });
  });

/**
 * Ids of programs and days created here are kept for good: they are few, and a backup may refer to them years later.
 */
const isOfPlan = ([id]: Synced[number]): boolean => id.startsWith("local-");

function withSynced(synced: Synced, entryIds: string[], serverId: string): Synced {
  const all = [
    ...synced.filter(([entryId]) => !entryIds.includes(entryId)),
    ...entryIds.map((entryId): Synced[number] => [entryId, serverId]),
  ];
  return [...all.filter(isOfPlan), ...all.filter((pair) => !isOfPlan(pair)).slice(-SYNCED_KEPT)];
}

/** Replaces stored entries by changed ones with the same ids. */
export const rewriteOutbox = (changed: readonly OutboxEntry[]): Promise<void> =>
  change((all) => [all.map((entry) => changed.find(({ id }) => id === entry.id) ?? entry), undefined]);

/** Merges into the sender's notes on an entry. */
export const noteOnOutbox = (id: string, notes: OutboxNotes): Promise<void> =>
  change((all) => [
    all.map((entry) => (entry.id === id ? { ...entry, notes: { ...entry.notes, ...notes } } : entry)),
    undefined,
  ]);

/** Counts a failed try; returns the number of tries, 0 for an unknown entry. */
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

/** Deletes the queued writes of an account, by default the signed-in one. */
export async function clearOutbox(owner = getLocalDataOwner()): Promise<void> {
  // Entries made from now on start a new batch, and stay.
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

/** Resolves when all entries made so far are stored. */
export const outboxWritten = (): Promise<void> => serially("outbox", async () => undefined);

/** A mutex for each lane. Photos are slow, so they have a lane of their own. */
export const onOutboxLane = <Result>(
  lane: "records" | "photos",
  job: () => Promise<Result>,
): Promise<Result> => serially(`outbox-road ${lane}`, job);

let movesWaiting = 0;

/**
 * Whether a move waits for the lanes. A pass over photos, which may take many minutes, then ends after the current one.
 */
export const isMoveWaiting = (): boolean => movesWaiting > 0;

/** Locks both lanes while the data are moved between server and device: the queue sends nothing meanwhile. */
export const withOutboxLock = <Result>(job: () => Promise<Result>): Promise<Result> => {
  movesWaiting += 1;
  return onOutboxLane("records", () =>
    onOutboxLane("photos", () => {
      movesWaiting -= 1;
      return job();
    }),
  );
};

let isQueueEmpty = true;
let isInMemory = false;
askBeforeUnload(() => isInMemory && !isQueueEmpty);

export function publishOutboxCount(count: unknown): void {
  emitAppEvent("korvane:outbox-count", { count: Number(count) || 0 });
  isQueueEmpty = !Number(count);
  if (isQueueEmpty) return;
  isDatabasePersistent().then(
    (isPersistent) => {
      isInMemory = !isPersistent;
    },
    () => undefined,
  );
}

export const publishOutboxFlushing = (flushing: unknown): void =>
  emitAppEvent("korvane:outbox-flushing", { flushing: Boolean(flushing) });

/** Requests a pass that also retries entries refused too often ("Sync now"). */
export const requestOutboxFlush = (): void => emitAppEvent("korvane:flush-outbox");
