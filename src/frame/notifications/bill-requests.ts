import { createRequests } from "@/data/device/owned-requests";

// Somebody wants to see a bill, perhaps before there is a place that can show it.
const bills = createRequests();

export function requestOpenBill(id: string | null | undefined): void {
  if (id) bills.request(id);
}

export const takeRequestedBill = bills.take;
export const subscribeToBillRequests = bills.subscribe;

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
