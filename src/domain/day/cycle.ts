import type { DayKey } from "@/platform/today";
import { dayNumber } from "../dates";
import { roundTo } from "../numbers";
import { asArray } from "../replies";

/** A day's position in the menstrual cycle. */
export interface CycleStatus {
  isPeriodDay: boolean;
  /** 1 on the first day of the period; null on other days. */
  periodDay: number | null;
  /** Counted from the start of the last period. */
  cycleDay: number;
  /** Null until two periods are known. */
  daysUntilNextPeriod: number | null;
}

/** Period days at most this far apart belong to one period: the days between may have been forgotten. */
export const PAUSE_DAYS = 7;

/** Null while no period day up to the given one is known. */
export function computeCycleStatus({
  todayIso,
  periodDates,
  knownSince,
}: {
  todayIso: DayKey;
  periodDates: readonly DayKey[];
  /** The oldest day of a limited history, which may lack earlier period days. */
  knownSince?: DayKey | null;
}): CycleStatus | null {
  const today = dayNumber(todayIso);
  const days = new Set(
    asArray(periodDates)
      .map(dayNumber)
      .filter((day) => day <= today),
  );
  const sorted = [...days].sort((a, b) => a - b);
  const starts = sorted.filter((day, at) => day - (sorted[at - 1] ?? -Infinity) > PAUSE_DAYS);
  const [first] = starts;
  const last = starts.at(-1);
  if (first === undefined || last === undefined) return null;

  const isPeriodDay = days.has(today);
  const cycleDay = today - last + 1;
  // The history may begin in the middle of a period, whose cycle would seem too short. Two other starts are enough.
  const isFirstCut = knownSince ? first - dayNumber(knownSince) < PAUSE_DAYS : false;
  const [from = first, ...later] = isFirstCut && starts.length > 2 ? starts.slice(1) : starts;
  // The mean length: the gaps between starts add up to the time from the first start to the last.
  const length = later.length > 0 ? roundTo((last - from) / later.length) : null;
  return {
    isPeriodDay,
    periodDay: isPeriodDay ? cycleDay : null,
    cycleDay,
    daysUntilNextPeriod: length === null ? null : Math.max(0, last + length - today),
  };
}
