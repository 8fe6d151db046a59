import { leaveAll } from "@/ui/leaving/ways-out";

const listeners = new Set<() => void>();

export function subscribeToNotificationNavigation(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/**
 * A tapped notification clears the screen before it leads to its target. Where something typed would be lost, whoever
 * tapped is asked before.
 */
export function goFromNotification(go: () => void): void {
  leaveAll(() => {
    for (const listener of [...listeners]) listener();
    go();
  });
}

// Nothing uses this yet.
/** Ends when the screen is clear: never for whoever stays with what they have typed. */
export const closeOverlaysForNotificationNavigation = (): Promise<void> =>
  new Promise((clear) => goFromNotification(clear));
