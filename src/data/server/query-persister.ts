import type { PersistedClient, Persister } from "@tanstack/query-persist-client-core";
import { hashKey, type Query } from "@tanstack/react-query";
import { now } from "@/platform/clock";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";
import { getLocalDataOwner } from "../device/data-owner";
import { clear, createStore, delTogether, entries, setTogether } from "../device/stores";
import { serially } from "../serially";
import { queryKeys } from "./query-keys";

/** Persisted data that weren't refetched for this long are dropped. */
export const QUERY_CACHE_MAX_AGE_MS = 30 * 24 * 60 * 60 * 1000;

/** A client's progress contains all their workouts. Those of a coach's clients would together slow down each start. */
const PROGRESS_KEPT = 5;

const BUSTER = "korvane-query-v5-client-scoped-fetch";
const PAUSE_BETWEEN_WRITES_MS = 1000;

const store = createStore("korvane-query-cache", "v1");
const HEAD = "head";
/** A coach's own invitation link never changes, so it isn't refetched. */
const INVITATION = hashKey(queryKeys.coachInvites);

/** The persisted cache without its data. These are stored separately, as one text per query, under its hash. */
interface Head {
  owner: string;
  client: PersistedClient;
}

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
const invalidatedIn = (queries: PersistedClient["clientState"]["queries"]): string =>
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
      return serially("query-cache", async () => {
        saved.clear();
        await clear(store);
      });
    },
  };
}

async function readCopy(): Promise<PersistedClient | undefined> {
  const texts = new Map(await entries<string>(store));
  const head = texts.get(HEAD) as Head | undefined;
  texts.delete(HEAD);
  saved.clear();
  for (const hash of texts.keys()) saved.set(hash, undefined);
  if (!head || head.owner !== getLocalDataOwner()) return undefined;
  const queries = head.client.clientState.queries.flatMap((query) => {
    const text = texts.get(query.queryHash);
    if (typeof text !== "string") return [];
    const data = JSON.parse(text);
    saved.set(query.queryHash, data);
    // The persisted data may be a second behind: they show at once, but are refetched however young they are.
    const isInvalidated = query.state.isInvalidated || query.queryHash !== INVITATION;
    return [{ ...query, state: { ...query.state, data, isInvalidated } }];
  });
  return { ...head.client, clientState: { mutations: [], queries } };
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
  const progress = client.clientState.queries
    .filter(({ queryKey }) => queryKey[0] === "clients")
    .sort((a, b) => b.state.dataUpdatedAt - a.state.dataUpdatedAt);
  const surplus = progress.slice(PROGRESS_KEPT).map(({ queryHash }) => queryHash);
  const queries = client.clientState.queries.flatMap(({ promise: _, ...query }) => {
    const data = savedValue(query.queryHash, query.state.data);
    if (data === undefined || query.state.dataUpdatedAt < oldest || surplus.includes(query.queryHash))
      return [];
    // After a failed refetch the data are still valid, so its error isn't persisted.
    return [{ ...query, state: { ...query.state, data, status: "success" as const, error: null } }];
  });
  return { ...client, clientState: { mutations: [], queries } };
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
