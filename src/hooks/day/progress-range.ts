import { normalizeProgressRange, type ProgressRange } from "@/domain/day/progress-sections";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

const KEY = "korvane.progress.range";

/** The time range that was selected last. */
export const readStoredProgressRange = (): ProgressRange => normalizeProgressRange(readDeviceItem(KEY));

export const writeStoredProgressRange = (range: unknown): void =>
  void writeDeviceItem(KEY, normalizeProgressRange(range));
