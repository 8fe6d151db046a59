import { useSyncExternalStore } from "react";
import { isDeviceOnline } from "@/platform/device-signals";
import { onAppEvent } from "@/platform/events";
import { currentlyOnline, subscribeToNetwork } from "@/platform/network";

function subscribe(changed: () => void): () => void {
  const stops = [onAppEvent("online", changed), onAppEvent("offline", changed)];
  return () => stops.forEach((stop) => void stop());
}

/** Whether the device says that it has a connection. */
export const useOnlineStatus = (): boolean => useSyncExternalStore(subscribe, isDeviceOnline);

/** Whether the network seems to reach the internet: what counts where something is fetched. */
export const useIsOnline = (): boolean => useSyncExternalStore(subscribeToNetwork, currentlyOnline);
