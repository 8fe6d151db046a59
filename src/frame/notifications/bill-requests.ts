import { createRequests } from "@/data/device/owned-requests";

// Requests to open a bill, which wait until something can show it.
const bills = createRequests();

export function requestOpenBill(id: string | null | undefined): void {
  if (id) bills.request(id);
}

export const takeRequestedBill = bills.take;
export const subscribeToBillRequests = bills.subscribe;

/** The id of the bill in a URL; null if there is none or it can't be read. */
export function billIdFromNotificationUrl(url: unknown): string | null {
  const found = typeof url === "string" ? /[?&]bill=([^&#]*)/.exec(url)?.[1] : undefined;
  if (!found) return null;
  try {
    return decodeURIComponent(found);
  } catch {
    return null;
  }
}
