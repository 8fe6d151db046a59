type Listener = (detail?: unknown) => void;

const listeners = new Map<string, Set<Listener>>();

/**
 * The app's own events. "online" (the device regained a connection), "offline" and "focus" (the app came back to
 * the foreground) come from the device; names that begin "korvane:" are raised by the app itself.
 */
export function onAppEvent<Detail = unknown>(name: string, listener: (detail: Detail) => void): () => void {
  const held = listeners.get(name) ?? new Set();
  listeners.set(name, held);
  held.add(listener as Listener);
  return () => void held.delete(listener as Listener);
}

export function emitAppEvent(name: string, detail?: unknown): void {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(detail);
}
