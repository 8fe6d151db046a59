import { useState } from "react";
import {
  DEFAULT_PROGRESS_RANGE,
  normalizeProgressRange,
  type ProgressRange,
} from "@/domain/day/progress-sections";
import { useBrowserValue } from "@/hooks/browser-value";
import { readStoredProgressRange, writeStoredProgressRange } from "@/hooks/day/progress-range";

/** The time range of all charts. The next progress screen begins with it. */
export function useProgressRange() {
  const stored = useBrowserValue(readStoredProgressRange, DEFAULT_PROGRESS_RANGE);
  const [chosen, setChosen] = useState<ProgressRange | null>(null);
  const setRangeKey = (key: unknown) => {
    const range = normalizeProgressRange(key);
    setChosen(range);
    writeStoredProgressRange(range);
  };
  return { rangeKey: chosen ?? stored, setRangeKey };
}
