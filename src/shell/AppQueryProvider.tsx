import { focusManager, MutationCache, onlineManager, QueryClient } from "@tanstack/react-query";
import { PersistQueryClientProvider } from "@tanstack/react-query-persist-client";
import { type ReactNode, useState } from "react";
import { isFinal, keepFailures, pauseBeforeNextTry, readFailedAgain } from "@/hooks/core/failed-readings";
import { readFutureAgain } from "@/hooks/core/future-readings";
import { connectOutbox } from "@/hooks/core/sender";
import { failureToTell } from "@/hooks/core/write";
import { persistOptionsFor } from "@/hooks/saved-queries";
import { onAppEvent } from "@/platform/events";
import { currentlyOnline, subscribeToNetwork } from "@/platform/network";
import { notice } from "@/platform/notice";
import { currentVisibilityState, subscribeToVisibility } from "@/platform/visibility";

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
        // Old data are left out when the copy is saved. A timer of 30 days would overflow and fire at once.
        gcTime: Number.POSITIVE_INFINITY,
        refetchOnWindowFocus: true,
        refetchOnReconnect: true,
        refetchOnMount: true,
        refetchInterval: pauseBeforeNextTry,
        retry: (failures, error) => failures < 1 && !isFinal(error) && onlineManager.isOnline(),
        // Otherwise a second try waits for the connection, and whoever waits for the reading does so for ever.
        networkMode: "always",
      },
    },
  });
  keepFailures(client);
  // There may be a connection before the server seems to be in reach.
  onAppEvent("online", () => void readFailedAgain(client));
  onAppEvent("focus", () => void readFutureAgain(client));
  return client;
}

function createCache() {
  const client = createAppQueryClient();
  connectOutbox(client);
  return { client, persistOptions: persistOptionsFor(client) };
}

/** The one cache of server data, restored from the device before anything is read. */
export function AppQueryProvider({ children }: { children: ReactNode }) {
  const [{ client, persistOptions }] = useState(createCache);
  return (
    <PersistQueryClientProvider client={client} persistOptions={persistOptions}>
      {children}
    </PersistQueryClientProvider>
  );
}
