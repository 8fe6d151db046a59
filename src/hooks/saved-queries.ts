import type { QueryClient } from "@tanstack/react-query";
import {
  type PersistedClient,
  type Persister,
  persistQueryClientSave,
} from "@tanstack/react-query-persist-client";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { arrivedSince, outboxCount } from "@/data/device/outbox";
import {
  createQueryIdbPersister,
  getQueryPersistOptions,
  saveQueryCache,
} from "@/data/server/query-persister";
import { changesOn } from "./core/changes";
import { showQueue } from "./core/sender";
import { withArrived } from "./core/shown-entries";

/** How the cache of server data is saved on the device: without what waits for the server. */
export function persistOptionsFor(client: QueryClient) {
  const changes = changesOn(client);
  const persister = createQueryIdbPersister((hash, shown) => {
    const query = client.getQueryCache().get(hash);
    return query ? changes.beneath(query) : shown;
  });
  return getQueryPersistOptions({ ...persister, restoreClient: () => restored(persister) });
}

/**
 * The copy as its owner saw it last. It lacks what has arrived since, and what waits has to lie over it before anything
 * shows: else what was deleted would be there again until the queue has been read, or the server's answer has come.
 */
async function restored({ restoreClient }: Persister): Promise<PersistedClient | undefined> {
  // With nobody signed in there is nothing to show, and the entry needn't wait for the database.
  if (!getLocalDataOwner()) return restoreClient();
  // Read beside the copy, the queue is at hand when that is there.
  const [copy] = await Promise.all([restoreClient(), outboxCount().catch(() => 0)]);
  await showQueue().catch(() => undefined);
  const arrived = copy ? await arrivedSince(copy.timestamp).catch(() => []) : [];
  if (!copy || arrived.length === 0) return copy;
  const queries = copy.clientState.queries.map((query) => {
    const data = withArrived(arrived, query.state.data, query.queryKey);
    return { ...query, state: { ...query.state, data } };
  });
  return { ...copy, clientState: { ...copy.clientState, queries } };
}

/** Who is signed in and what they may do: without it they would stand outside until the server can be reached. */
const IDENTITY = "users";
const KEPT: readonly unknown[] = [IDENTITY, "library", "messages"];

/** Forgets what the server has said, in memory and on the device. What a screen shows it reads anew. */
export async function clearQueries(client: QueryClient): Promise<void> {
  for (const query of client.getQueryCache().getAll()) {
    const { queryKey } = query;
    if (KEPT.includes(queryKey[0])) continue;
    // Removed, it would no longer tell its screen of changes.
    if (query.getObserversCount() > 0) void client.resetQueries({ queryKey, exact: true });
    else client.removeQueries({ queryKey, exact: true });
  }
  const options = persistOptionsFor(client);
  await options.persister.removeClient();
  await persistQueryClientSave({ queryClient: client, ...options });
  await saveQueryCache();
}
