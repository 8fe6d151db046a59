import NetInfo, { type NetInfoState } from "@react-native-community/netinfo";

// What the network service reports. The device's own word (`isDeviceOnline`) is another flag, for other readers.
let online = true;
const listeners = new Set<(online: boolean) => void>();

const reaches = ({ isConnected, isInternetReachable }: NetInfoState): boolean =>
  isConnected === true && isInternetReachable !== false;

NetInfo.addEventListener((state) => {
  const next = reaches(state);
  if (next === online) return;
  online = next;
  for (const listener of [...listeners]) listener(next);
});

/** Whether the network seems to reach the internet; true until the service says otherwise. */
export const currentlyOnline = (): boolean => online;

export function subscribeToNetwork(listener: (online: boolean) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
