import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import type { DayKey } from "@/platform/today";

const KEY = "korvane.healthStart.";

/** Who leaves their daily logs out of a move to the server shares no health data from before that day either. */
export const rememberHealthStart = (owner: string, day: DayKey | null): void =>
  void writeDeviceItem(KEY + owner, day);

/** The first day of which the server gets health data; null when it gets all. */
export const readHealthStart = (owner: string): DayKey | null => readDeviceItem(KEY + owner);
