import NetInfo, { type NetInfoState } from "@react-native-community/netinfo";

// Whether the server seems reachable. `isDeviceOnline` is another flag, for other callers: it only tells whether the
// device is connected.
let online = true;
const listeners = new Set<(online: boolean) => void>();

let isConnected = true;
let seemsReachable = true;
/**
 * Android tests reachability by a server of its own, which is blocked in some places. So responses of ours count, too.
 */
let hasServerAnswered = false;
let lostInARow = 0;

function update(): void {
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
  update();
});

/** Notes whether a request got a response from the server. */
export function noteRequest(outcome: "answered" | "lost"): void {
  lostInARow = outcome === "lost" ? lostInARow + 1 : 0;
  if (outcome === "answered") hasServerAnswered = true;
  // Queries are only retried while the app counts as online, so a single lost request doesn't count.
  else if (lostInARow > 1) hasServerAnswered = false;
  update();
}

/** Whether the server seems to be in reach; true until something speaks against it. */
export const currentlyOnline = (): boolean => online;

export function subscribeToNetwork(listener: (online: boolean) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
