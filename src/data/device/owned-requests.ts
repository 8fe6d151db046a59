import { getLocalDataOwner } from "./data-owner";

/**
 * Requests to a screen. One stays pending until the screen takes it, and an open screen is notified at once. Only the
 * account that made a request can take it.
 */
export function createRequests() {
  let pending: { wish: string; owner: string | null } | null = null;
  const listeners = new Set<(wish: string) => void>();
  return {
    request(wish: string): void {
      pending = { wish, owner: getLocalDataOwner() };
      for (const listener of [...listeners]) listener(wish);
    },
    take(): string | null {
      if (!pending || pending.owner !== getLocalDataOwner()) return null;
      const { wish } = pending;
      pending = null;
      return wish;
    },
    subscribe(listener: (wish: string) => void): () => void {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
