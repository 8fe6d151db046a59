type Listener = (path: string) => void;

const SKIPPED = ["/auth/"];
const listeners = new Set<Listener>();

/** Hears of every answer 401, with the path that was refused. */
export function subscribeToUnauthorized(listener: Listener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Called by the request core before the refused call fails. */
export function handleUnauthorizedResponse(path: string): void {
  if (SKIPPED.some((prefix) => path.startsWith(prefix))) return;
  for (const listener of [...listeners]) listener(path);
}
