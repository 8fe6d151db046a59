import type { PersistedClient, Persister } from "@tanstack/query-persist-client-core";
import { hashKey, type Query } from "@tanstack/react-query";
import { now } from "@/platform/clock";
import { serially } from "@/platform/serially";
import { subscribeToVisibility } from "@/platform/visibility";
import { getLocalDataOwner } from "../device/data-owner";
import { clear, createStore, delTogether, entries, setTogether } from "../device/stores";
import { queryKeys } from "./query-keys";

/** How long server data count that nobody has fetched again. */
export const QUERY_CACHE_MAX_AGE_MS = 30 * 24 * 60 * 60 * 1000;

const BUSTER = "korvane-query-v5-client-scoped-fetch";
const PAUSE_BETWEEN_WRITES_MS = 1000;

const store = createStore("korvane-query-cache", "v1");
const HEAD = "head";
/** A coach's own invitation link stays the same, so it is read once. */
const INVITATION = hashKey(queryKeys.coachInvites);

/** The saved cache but for its data: these stand beside it, one text for each query, under the query's hash. */
interface Head {
  owner: string;
  client: PersistedClient;
}

/** Gives what to save of an entry, by its hash, in place of what it shows. */
type SavedValue = (queryHash: string, shown: unknown) => unknown;

interface Waiting {
  owner: string;
  client: PersistedClient;
  savedValue: SavedValue;
}

// One copy for the whole app, whoever made the persister: removing it must also stop what waits to be written.
let waiting: Waiting | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
let watching = false;
/** The data as they are saved, by the query's hash: only what is no longer the same object is written again. */
const saved = new Map<string, unknown>();

/** Of these entries, which have to be read again. */
let savedMarks = "";
const marksOf = (queries: PersistedClient["clientState"]["queries"]): string =>
  queries.flatMap(({ queryHash, state }) => (state.isInvalidated ? [queryHash] : [])).join();

/**
 * Keeps the server data on the device, so that the app opens with what it saw last. The query cache hands over a
 * copy at every change; it is written once a second at most, and at once when the app leaves the screen.
 */
export function createQueryIdbPersister(savedValue: SavedValue = (_, shown) => shown): Persister {
  return {
    persistClient: (client) => {
      const owner = getLocalDataOwner();
      if (!owner) return;
      waiting = { owner, client, savedValue };
      timer ??= setTimeout(saveNews, PAUSE_BETWEEN_WRITES_MS);
      writeWhenHidden();
    },
    restoreClient: async () => {
      const copy = serially("query-cache", readCopy);
      // A copy belongs to an account. Without one there is none, and the entry needn't wait for the database.
      return getLocalDataOwner() ? copy : undefined;
    },
    removeClient: () => {
      stopWaiting();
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
    // The copy is a second behind what was seen last: it shows at once, and is read again however young it is.
    const isInvalidated = query.state.isInvalidated || query.queryHash !== INVITATION;
    return [{ ...query, state: { ...query.state, data, isInvalidated } }];
  });
  return { ...head.client, clientState: { mutations: [], queries } };
}

function writeWhenHidden(): void {
  if (watching) return;
  watching = true;
  subscribeToVisibility((visibility) => {
    if (visibility === "hidden") saveQueryCache();
  });
}

function stopWaiting(): void {
  clearTimeout(timer);
  timer = undefined;
  waiting = null;
}

/** What has been read again and found unchanged has only a later time: that waits until the app leaves the screen. */
async function saveNews(): Promise<void> {
  timer = undefined;
  if (!waiting) return;
  const { queries } = worthKeeping(waiting).clientState;
  const isNew = queries.some(({ queryHash, state }) => saved.get(queryHash) !== state.data);
  if (isNew || queries.length !== saved.size || savedMarks !== marksOf(queries)) await saveQueryCache();
}

/** Writes what waits to be written, without the pause. */
export async function saveQueryCache(): Promise<void> {
  const next = waiting;
  stopWaiting();
  if (!next || next.owner !== getLocalDataOwner()) return;
  // The next change asks for the next copy, so a failed write is made good soon.
  await serially("query-cache", () => writeCopy(next.owner, worthKeeping(next))).catch(() => undefined);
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
  savedMarks = marksOf(queries);
  for (const [hash, value] of changed) saved.set(hash, value);
  await delTogether(gone, store);
  for (const hash of gone) saved.delete(hash);
}

function worthKeeping({ client, savedValue }: Waiting): PersistedClient {
  const oldest = now() - QUERY_CACHE_MAX_AGE_MS;
  const queries = client.clientState.queries.flatMap(({ promise: _, ...query }) => {
    const data = savedValue(query.queryHash, query.state.data);
    if (data === undefined || query.state.dataUpdatedAt < oldest) return [];
    // What a failed refresh left behind is still the last data, not a failure of the next start.
    return [{ ...query, state: { ...query.state, data, status: "success" as const, error: null } }];
  });
  return { ...client, clientState: { mutations: [], queries } };
}

// Invitations are kept under their secret code. The choice of day metrics has a copy of its own, written at once: a
// later one in the cache would show the choice before. "exercises" are searches, one for each text ever typed.
const NEVER_KEPT = ["messages", "pending-photos", "android-update", "invites", "day-metrics", "exercises"];

/** Whether an entry of the query cache outlives a restart. Of the library, only single exercises do. */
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
