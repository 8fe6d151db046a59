import NetInfo, { type NetInfoState } from "@react-native-community/netinfo";

// What the network service reports. The device's own word (`isDeviceOnline`) is another flag, for other readers.
let online = true;
const listeners = new Set<(online: boolean) => void>();

let isConnected = true;
let seemsReachable = true;
/** Android asks a server of its own for that, which can't be reached everywhere. Then ours has a word, too. */
let hasServerAnswered = false;
let lostInARow = 0;

function look(): void {
  const next = isConnected && (seemsReachable || hasServerAnswered);
  if (next === online) return;
  online = next;
  for (const listener of [...listeners]) listener(next);
}

NetInfo.addEventListener((state: NetInfoState) => {
  isConnected = state.isConnected === true;
  seemsReachable = state.isInternetReachable !== false;
  // The next connection may be one without the internet.
  if (!isConnected) hasServerAnswered = false;
  look();
});

/** Hears whether the server has answered to a request, or whether it got lost. */
export function noteRequest(outcome: "answered" | "lost"): void {
  lostInARow = outcome === "lost" ? lostInARow + 1 : 0;
  if (outcome === "answered") hasServerAnswered = true;
  // A reading is only repeated while the app counts as online, so the first one lost says nothing yet.
  else if (lostInARow > 1) hasServerAnswered = false;
  look();
}

/** Whether the server seems to be in reach; true until something speaks against it. */
export const currentlyOnline = (): boolean => online;

export function subscribeToNetwork(listener: (online: boolean) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
