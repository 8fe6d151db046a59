import { focusManager, MutationCache, onlineManager, QueryClient } from "@tanstack/react-query";
import { PersistQueryClientProvider } from "@tanstack/react-query-persist-client";
import { type ReactNode, useState } from "react";
import {
  isPermanentError,
  keepErrorsDuringRetry,
  refetchFailed,
  retryInterval,
} from "@/hooks/core/failed-queries";
import { invalidateFutureData } from "@/hooks/core/future-data";
import { failureToTell } from "@/hooks/core/write";
import { persistOptionsFor } from "@/hooks/persisted-queries";
import { onAppEvent } from "@/platform/events";
import { currentVisibilityState, subscribeToVisibility } from "@/platform/lifecycle/visibility";
import { currentlyOnline, subscribeToNetwork } from "@/platform/network";
import { notice } from "@/platform/notice";
import { connectOutbox } from "@/sync/sending/sender";

onlineManager.setOnline(currentlyOnline());
subscribeToNetwork((online) => onlineManager.setOnline(online));
focusManager.setFocused(currentVisibilityState() === "visible");
subscribeToVisibility((visibility) => focusManager.setFocused(visibility === "visible"));

export function createAppQueryClient(): QueryClient {
  const client = new QueryClient({
    mutationCache: new MutationCache({
      onError: (error, _input, _prepared, { meta }) => {
        const text = failureToTell(error, meta);
        if (text) notice.error(text);
      },
    }),
    defaultOptions: {
      queries: {
        staleTime: 30_000,
        // Old queries are left out when the cache is persisted. A timer of 30 days would overflow and fire at once.
        gcTime: Number.POSITIVE_INFINITY,
        refetchOnWindowFocus: true,
        refetchOnReconnect: true,
        refetchOnMount: true,
        refetchInterval: retryInterval,
        retry: (failures, error) => failures < 1 && !isPermanentError(error) && onlineManager.isOnline(),
        // By default a retry pauses while offline, and the fetch's promise might never settle.
        networkMode: "always",
      },
    },
  });
  keepErrorsDuringRetry(client);
  // The device may be online before the server seems to be in reach.
  onAppEvent("online", () => void refetchFailed(client));
  onAppEvent("focus", () => void invalidateFutureData(client));
  return client;
}

function createCache() {
  const client = createAppQueryClient();
  connectOutbox(client);
  return { client, persistOptions: persistOptionsFor(client) };
}

/** Provides the query cache, which is hydrated from the device before anything is fetched. */
export function AppQueryProvider({ children }: { children: ReactNode }) {
  const [{ client, persistOptions }] = useState(createCache);
  return (
    <PersistQueryClientProvider client={client} persistOptions={persistOptions}>
      {children}
    </PersistQueryClientProvider>
  );
}
