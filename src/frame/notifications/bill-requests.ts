// Somebody wants to see a bill, perhaps before there is a place that can show it.
let pending: string | null = null;
const listeners = new Set<(id: string) => void>();

export function requestOpenBill(id: string | null | undefined): void {
  if (!id) return;
  pending = id;
  for (const listener of [...listeners]) listener(id);
}

export function takeRequestedBill(): string | null {
  const id = pending;
  pending = null;
  return id;
}

export function subscribeToBillRequests(listener: (id: string) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** The bill that an address names; null for one that can't be read. */
export function billIdFromNotificationUrl(url: unknown): string | null {
  const found = typeof url === "string" ? /[?&]bill=([^&#]*)/.exec(url)?.[1] : undefined;
  if (!found) return null;
  try {
    return decodeURIComponent(found);
  } catch {
    return null;
  }
}
