import type { QueryClient } from "@tanstack/react-query";
import {
  type PersistedClient,
  type Persister,
  persistQueryClientSave,
} from "@tanstack/react-query-persist-client";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { arrivedSince, outboxCount } from "@/data/device/outbox";
import { queryKeys } from "@/data/server/query-keys";
import {
  createQueryIdbPersister,
  getQueryPersistOptions,
  restoreQuery,
  saveQueryCache,
} from "@/data/server/query-persister";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { withArrived } from "@/sync/queue/shown-entries";
import { showQueue } from "@/sync/sending/sender";

/** Persists the query cache on the device, without optimistic updates. */
export function persistOptionsFor(client: QueryClient) {
  const changes = changesOn(client);
  const persister = createQueryIdbPersister((hash, shown) => {
    const query = client.getQueryCache().get(hash);
    return query ? changes.baseOf(query) : shown;
  });
  return getQueryPersistOptions({ ...persister, restoreClient: () => restored(client, persister) });
}

/**
 * Hydrates the persisted cache as the user saw it last. Writes that have arrived since are added to it, and queued
 * writes are shown on top before anything renders: otherwise deleted records would be back until the queue or the
 * server's response has been read.
 */
async function restored(
  client: QueryClient,
  { restoreClient }: Persister,
): Promise<PersistedClient | undefined> {
  // Signed out there is nothing to show, and the sign-in screen needn't wait for the database.
  if (!getLocalDataOwner()) return restoreClient();
  // Reads the queue in parallel with the cache, so that `showQueue` needn't wait for it.
  const [copy] = await Promise.all([restoreClient(), outboxCount().catch(() => 0)]);
  const waiting = await showQueue().catch(() => []);
  const arrived = copy ? await arrivedSince(copy.timestamp).catch(() => []) : [];
  // A coach's entry for a client changes only cached data once it is sent, and their page may open later.
  const clientIds = new Set(
    [...waiting, ...arrived].map(({ body }) => (body as { clientId?: string } | null)?.clientId),
  );
  await Promise.all(
    [...clientIds].map((id) => {
      const key = queryKeys.clientProgress(id);
      return restoreQuery(client, key, (data) => withArrived(arrived, data, key));
    }),
  );
  if (!copy || arrived.length === 0) return copy;
  const queries = copy.clientState.queries.map((query) => {
    const data = withArrived(arrived, query.state.data, query.queryKey);
    return { ...query, state: { ...query.state, data } };
  });
  return { ...copy, clientState: { ...copy.clientState, queries } };
}

/** The signed-in user and their permissions. Without these they would be locked out while offline. */
const IDENTITY = "users";
const KEPT: readonly unknown[] = [IDENTITY, "library", "messages"];

/** Clears the query cache except for `KEPT`, in memory and on the device. Queries on screen are refetched. */
export async function clearQueries(client: QueryClient): Promise<void> {
  for (const query of client.getQueryCache().getAll()) {
    const { queryKey } = query;
    if (KEPT.includes(queryKey[0])) continue;
    // Reset, since a removed query no longer notifies its screen.
    if (query.getObserversCount() > 0) void client.resetQueries({ queryKey, exact: true });
    else client.removeQueries({ queryKey, exact: true });
  }
  const options = persistOptionsFor(client);
  await options.persister.removeClient();
  await persistQueryClientSave({ queryClient: client, ...options });
  await saveQueryCache();
}
