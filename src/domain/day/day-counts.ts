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

/** The litres of water and cups of coffee in a day's log. */
export const countsFromLifestyle = (lifestyle: LifestyleMetrics | null | undefined): DailyCounts => ({
  water: numberOrZero(lifestyle?.waterLiters),
  coffee: numberOrZero(readDailyLogNotesObject(lifestyle?.notes).coffeeCups),
});
