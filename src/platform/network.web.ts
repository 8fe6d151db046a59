let online = true;
const listeners = new Set<(online: boolean) => void>();

function update(): void {
  const next = navigator.onLine !== false;
  if (next === online) return;
  online = next;
  for (const listener of [...listeners]) listener(next);
}

window.addEventListener("online", update);
window.addEventListener("offline", update);
update();

/** A browser asks no server whether there is a connection. */
export const noteRequest = (_outcome: "answered" | "lost"): void => undefined;

export const currentlyOnline = (): boolean => online;

export function subscribeToNetwork(listener: (online: boolean) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
