import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import type { DayKey } from "@/platform/today";

const KEY = "korvane.healthStart.";

/**
 * Notes the day of a move to the server that left out the daily logs, and with them the health data: later, too, the
 * server gets none from before that day. Null after a move that included them.
 */
export const rememberHealthStart = (owner: string, day: DayKey | null): void =>
  void writeDeviceItem(KEY + owner, day);

/** The first day of which the server gets health data; null when it gets all. */
export const readHealthStart = (owner: string): DayKey | null => readDeviceItem(KEY + owner);
