type Listener = (path: string) => void;

const SKIPPED = ["/auth/"];
const listeners = new Set<Listener>();

/** Listens to responses with status 401, outside of `/auth/`; gets the path of the request. */
export function subscribeToUnauthorized(listener: Listener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Called by `api` before the request fails. */
export function handleUnauthorizedResponse(path: string): void {
  if (SKIPPED.some((prefix) => path.startsWith(prefix))) return;
  for (const listener of [...listeners]) listener(path);
}
