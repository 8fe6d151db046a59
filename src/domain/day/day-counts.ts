import { numberOrZero } from "../numbers";
import { readDailyLogNotesObject } from "./day-notes";
import type { LifestyleMetrics } from "./records";

export interface DailyCounts {
  /** Litres. */
  water: number;
  /** Cups. */
  coffee: number;
}

export const EMPTY_DAILY_COUNTS: Readonly<DailyCounts> = { water: 0, coffee: 0 };

/** What a day's log holds of water and coffee. */
export const countsFromLifestyle = (lifestyle: LifestyleMetrics | null | undefined): DailyCounts => ({
  water: numberOrZero(lifestyle?.waterLiters),
  coffee: numberOrZero(readDailyLogNotesObject(lifestyle?.notes).coffeeCups),
});
