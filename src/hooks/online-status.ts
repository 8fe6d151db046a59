import { useState, useSyncExternalStore } from "react";
import { onAppEvent } from "@/platform/events";
import { isDeviceOnline } from "@/platform/lifecycle/device-signals";
import { currentlyOnline, subscribeToNetwork } from "@/platform/network";

function subscribe(changed: () => void): () => void {
  const stops = [onAppEvent("online", changed), onAppEvent("offline", changed)];
  return () => stops.forEach((stop) => void stop());
}

/** Whether the device says that it has a connection. */
export const useOnlineStatus = (): boolean => useSyncExternalStore(subscribe, isDeviceOnline);

/** Whether the network seems to reach the internet: what counts where something is fetched. */
export const useIsOnline = (): boolean => useSyncExternalStore(subscribeToNetwork, currentlyOnline);

/**
 * Whether a query has failed while online. Offline, the header says why loaded data aren't refetched. After a reconnect,
 * the last error from before doesn't count until the refetch has ended.
 */
export function useHasFailedOnline(error: Error | null): boolean {
  const isOnline = useOnlineStatus();
  const [offlineError, setOfflineError] = useState<Error | null>(null);
  if (!isOnline && error !== offlineError) setOfflineError(error);
  return error !== null && error !== offlineError;
}
