import { now } from "@/platform/clock";

/** The meal that people have at this time of the day. */
export function resolveMealSlotByClock(date = new Date(now())): "breakfast" | "lunch" | "dinner" | "snack" {
  const hour = date.getHours();
  if (hour < 11) return "breakfast";
  if (hour < 16) return "lunch";
  return hour < 21 ? "dinner" : "snack";
}

/** The meal that the caller names, else the one of the hour. */
export const resolveFoodLogSlot = (given?: unknown, date?: Date): string =>
  String(given || "").trim() || resolveMealSlotByClock(date);
