import type { QueryClient } from "@tanstack/react-query";
import { persistQueryClientSave } from "@tanstack/react-query-persist-client";
import {
  createQueryIdbPersister,
  getQueryPersistOptions,
  saveQueryCache,
} from "@/data/server/query-persister";
import { changesOn } from "./core/changes";

/** How the cache of server data is saved on the device: without what waits for the server. */
export function persistOptionsFor(client: QueryClient) {
  const changes = changesOn(client);
  return getQueryPersistOptions(
    createQueryIdbPersister((hash, shown) => {
      const query = client.getQueryCache().get(hash);
      return query ? changes.beneath(query) : shown;
    }),
  );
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
