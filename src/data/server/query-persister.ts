import type { PersistedClient, Persister } from "@tanstack/query-persist-client-core";
import { hashKey, type Query, type QueryClient, type QueryKey } from "@tanstack/react-query";
import { now } from "@/platform/clock";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";
import { getLocalDataOwner } from "../device/data-owner";
import { clear, createStore, delTogether, get, getMany, keys, setTogether } from "../device/stores";
import { serially } from "../serially";
import { queryKeys } from "./query-keys";

/** Persisted data that weren't refetched for this long are dropped. */
export const QUERY_CACHE_MAX_AGE_MS = 30 * 24 * 60 * 60 * 1000;

const BUSTER = "korvane-query-v5-client-scoped-fetch";
const PAUSE_BETWEEN_WRITES_MS = 1000;

const store = createStore("korvane-query-cache", "v1");
const HEAD = "head";
/** A coach's own invitation link never changes, so it isn't refetched. */
const INVITATION = hashKey(queryKeys.coachInvites);

type PersistedQueries = PersistedClient["clientState"]["queries"];

/** The persisted cache without its data. These are stored separately, as one text per query, under its hash. */
interface Head {
  owner: string;
  client: PersistedClient;
}

/**
 * Persisted queries whose data are restored only when they are needed: a client's progress contains all their
 * workouts, and those of a coach's clients would slow down each start.
 */
let unrestored: PersistedQueries = [];
const isRestoredLater = ([resource, , client]: QueryKey, owner: string): boolean =>
  resource === "clients" && client !== owner;

/** Returns the data to persist for a query, given the shown ones, which may include optimistic updates. */
type SavedValue = (queryHash: string, shown: unknown) => unknown;

interface PendingWrite {
  owner: string;
  client: PersistedClient;
  savedValue: SavedValue;
}

// Shared by all persisters: removing the cache must also cancel a pending write.
let pendingWrite: PendingWrite | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
let isWatchingVisibility = false;
/** The persisted data by query hash. Only data that aren't the same object any more are written again. */
const saved = new Map<string, unknown>();

/** Which of these queries are invalidated. */
let savedInvalidated = "";
const invalidatedIn = (queries: PersistedQueries): string =>
  queries.flatMap(({ queryHash, state }) => (state.isInvalidated ? [queryHash] : [])).join();

/**
 * Persists the query cache, so that the app opens with the data it showed last. The cache calls this at every change;
 * writes happen at most once a second, and at once when the app goes to the background.
 */
export function createQueryIdbPersister(savedValue: SavedValue = (_, shown) => shown): Persister {
  return {
    persistClient: (client) => {
      const owner = getLocalDataOwner();
      if (!owner) return;
      pendingWrite = { owner, client, savedValue };
      timer ??= setTimeout(saveIfDataChanged, PAUSE_BETWEEN_WRITES_MS);
      writeWhenHidden();
    },
    restoreClient: async () => {
      const copy = serially("query-cache", readCopy);
      // The persisted cache belongs to an account. If nobody is signed in, the start needn't wait for the database.
      return getLocalDataOwner() ? copy : undefined;
    },
    removeClient: () => {
      cancelPendingWrite();
      // Before the job, which may wait for a write: `restoreQuery` could still add them to the next account's cache.
      unrestored = [];
      return serially("query-cache", async () => {
        saved.clear();
        await clear(store);
      });
    },
  };
}

async function readCopy(): Promise<PersistedClient | undefined> {
  const [head, hashes] = await Promise.all([get<Head>(HEAD, store), keys<string>(store)]);
  saved.clear();
  unrestored = [];
  for (const hash of hashes) if (hash !== HEAD) saved.set(hash, undefined);
  if (!head || head.owner !== getLocalDataOwner()) return undefined;
  const all = head.client.clientState.queries;
  unrestored = all.filter(({ queryKey }) => isRestoredLater(queryKey, head.owner));
  const read = all.filter((query) => !unrestored.includes(query));
  const texts = await getMany<string>(
    read.map(({ queryHash }) => queryHash),
    store,
  );
  const queries = read.flatMap((query, place) => {
    const text = texts[place];
    if (typeof text !== "string") return [];
    const data = JSON.parse(text);
    saved.set(query.queryHash, data);
    // The persisted data may be a second behind: they show at once, but are refetched however young they are.
    const isInvalidated = query.state.isInvalidated || query.queryHash !== INVITATION;
    return [{ ...query, state: { ...query.state, data, isInvalidated } }];
  });
  return { ...head.client, clientState: { mutations: [], queries } };
}

/** Adds persisted data that a start has left out to the cache, with what has changed since. Never rejects. */
export async function restoreQuery(
  client: QueryClient,
  queryKey: QueryKey,
  changed = (data: unknown): unknown => data,
): Promise<void> {
  const query = unrestored.find(({ queryHash }) => queryHash === hashKey(queryKey));
  if (!query) return;
  const text = await get<string>(query.queryHash, store).catch(() => undefined);
  // Meanwhile they may have been dropped, or somebody else has signed in.
  if (!unrestored.includes(query)) return;
  dropUnrestored(queryKey);
  if (text === undefined) return;
  const data = JSON.parse(text);
  saved.set(query.queryHash, data);
  client.setQueryData(queryKey, changed(data), { updatedAt: query.state.dataUpdatedAt });
}

/** Drops persisted data that weren't restored yet. The next write deletes them. */
export function dropUnrestored(queryKey: QueryKey): void {
  unrestored = unrestored.filter(({ queryHash }) => queryHash !== hashKey(queryKey));
}

function writeWhenHidden(): void {
  if (isWatchingVisibility) return;
  isWatchingVisibility = true;
  subscribeToVisibility((visibility) => {
    if (visibility === "hidden") saveQueryCache();
  });
}

function cancelPendingWrite(): void {
  clearTimeout(timer);
  timer = undefined;
  pendingWrite = null;
}

/** If only fetch times have changed, the write waits until the app goes to the background. */
async function saveIfDataChanged(): Promise<void> {
  timer = undefined;
  if (!pendingWrite) return;
  const { queries } = persistable(pendingWrite).clientState;
  const isNew = queries.some(({ queryHash, state }) => saved.get(queryHash) !== state.data);
  if (isNew || queries.length !== saved.size || savedInvalidated !== invalidatedIn(queries))
    await saveQueryCache();
}

/** Writes pending changes at once. */
export async function saveQueryCache(): Promise<void> {
  const next = pendingWrite;
  cancelPendingWrite();
  if (!next || next.owner !== getLocalDataOwner()) return;
  // The next change writes again, which makes up for a failure.
  await serially("query-cache", () => writeCopy(next.owner, persistable(next))).catch(() => undefined);
}

async function writeCopy(owner: string, client: PersistedClient): Promise<void> {
  const { queries } = client.clientState;
  const data = new Map(queries.map(({ queryHash, state }) => [queryHash, state.data]));
  const changed = [...data].filter(([hash, value]) => saved.get(hash) !== value);
  const gone = [...saved.keys()].filter((hash) => !data.has(hash));
  const withoutData = queries.map((query) => ({ ...query, state: { ...query.state, data: undefined } }));
  const head: Head = { owner, client: { ...client, clientState: { mutations: [], queries: withoutData } } };
  await setTogether(
    [...changed.map(([hash, value]): [string, unknown] => [hash, JSON.stringify(value)]), [HEAD, head]],
    store,
  );
  savedInvalidated = invalidatedIn(queries);
  for (const [hash, value] of changed) saved.set(hash, value);
  await delTogether(gone, store);
  for (const hash of gone) saved.delete(hash);
}

function persistable({ client, savedValue }: PendingWrite): PersistedClient {
  const oldest = now() - QUERY_CACHE_MAX_AGE_MS;
  const queries = client.clientState.queries.flatMap(({ promise: _, ...query }) => {
    const data = savedValue(query.queryHash, query.state.data);
    if (data === undefined || query.state.dataUpdatedAt < oldest) return [];
    // After a failed refetch the data are still valid, so its error isn't persisted.
    return [{ ...query, state: { ...query.state, data, status: "success" as const, error: null } }];
  });
  const kept = unrestored.filter(({ state }) => state.dataUpdatedAt >= oldest);
  return { ...client, clientState: { mutations: [], queries: [...queries, ...kept] } };
}

// The keys of invitations contain their secret code. The choice of day metrics is stored elsewhere at once; a persisted
// copy, written later, would show the previous choice. "exercises" are searches, one for each text ever typed.
const NEVER_KEPT = ["messages", "pending-photos", "android-update", "invites", "day-metrics", "exercises"];

/** Whether a query is persisted. Of the library, only single exercises are. */
export function shouldPersistQuery({ queryKey, state }: Pick<Query, "queryKey" | "state">): boolean {
  if (state.data === undefined) return false;
  const [resource, kind, id] = queryKey;
  if (resource === "library") return kind === "exercise" && Boolean(id);
  return typeof resource !== "string" || !NEVER_KEPT.includes(resource);
}

export const getQueryPersistOptions = (persister: Persister) => ({
  persister,
  maxAge: QUERY_CACHE_MAX_AGE_MS,
  buster: BUSTER,
  dehydrateOptions: { shouldDehydrateQuery: shouldPersistQuery, shouldDehydrateMutation: () => false },
});
