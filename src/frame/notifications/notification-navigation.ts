import { leaveAll } from "@/ui/leaving/leave-guard";

const listeners = new Set<() => void>();

export function subscribeToNotificationNavigation(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/**
 * Closes everything that lies over the page, then opens the target of a tapped notification. If typed input would be
 * lost, the user is asked first.
 */
export function goFromNotification(go: () => void): void {
  leaveAll(() => {
    for (const listener of [...listeners]) listener();
    go();
  });
}

// Ready for use: no screen needs it yet.
/** Resolves when the overlays are closed; never if the user stays with what they have typed. */
export const closeOverlaysForNotificationNavigation = (): Promise<void> =>
  new Promise((clear) => goFromNotification(clear));
