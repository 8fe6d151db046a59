// A tapped notification clears the screen before it leads to its target.
const listeners = new Set<() => void>();

export function subscribeToNotificationNavigation(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export async function closeOverlaysForNotificationNavigation(): Promise<void> {
  for (const listener of [...listeners]) listener();
}
