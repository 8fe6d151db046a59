import type { DayKey } from "@/platform/today";
import { daysEndingOn, fromIsoDate, parseDayKey, parseTimestamp, parseWallTime, toIsoDate } from "../dates";
import type { DayMetricValues } from "../day/day-metrics";
import type { DailyLog, Measurement } from "../day/records";
import { enteredNumber } from "../numbers";
import { sumMealLogsMacros } from "../nutrition/macros";
import type { Macros } from "../nutrition/records";
import { asArray } from "../replies";
import type { WorkoutLog } from "../training/records";
import { buildDayMetricValues } from "./day-values";
import type { HealthDay } from "./records";

export const HEALTH_WEEK_LENGTH = 7;

export interface HealthWeekDay {
  date: DayKey;
  values: DayMetricValues;
  /** Null when no meal was logged. */
  eaten: Macros | null;
}

export interface WeightPoint {
  time: number;
  /** Kilograms. */
  value: number;
}

/** The days that end on the given one, oldest first. */
export const weekEndingOn = (anchor: DayKey): DayKey[] => daysEndingOn(anchor, HEALTH_WEEK_LENGTH);

const dayOfLog = ({ logDate, date }: DailyLog): DayKey | null => {
  const written = logDate ?? date;
  const moment = parseTimestamp(written);
  return parseDayKey(written) ?? (moment && toIsoDate(moment));
};

/**
 * The values of each day, from the health store's days (matched by index) and the logs (matched by date). `newest`
 * replaces the log of its day in `logs`.
 */
export function healthWeekDays(
  dates: readonly DayKey[],
  healthDays: readonly (HealthDay | null)[],
  logs: readonly DailyLog[],
  newest: DailyLog | null = null,
): HealthWeekDay[] {
  const logByDay = new Map([...logs, ...(newest ? [newest] : [])].map((log) => [dayOfLog(log), log]));
  return dates.map((date, index) => {
    const log = logByDay.get(date);
    return {
      date,
      values: buildDayMetricValues({ healthDay: healthDays[index], lifestyle: log?.lifestyleMetrics }),
      eaten: asArray(log?.mealLogs).length > 0 ? sumMealLogsMacros(log?.mealLogs) : null,
    };
  });
}

/** The local days with a finished workout. A log that doesn't say whether it was finished counts. */
export const workoutDays = (logs: readonly WorkoutLog[]): ReadonlySet<DayKey> =>
  new Set(
    logs.flatMap((log) => {
      const moment = log.isCompleted === false ? null : parseTimestamp(log.workoutDate ?? log.date);
      return moment ? [toIsoDate(moment)] : [];
    }),
  );

const REACH_MS = 90 * 86_400_000;

/** Measured weights from 90 days before the given day on, oldest first. */
export function weightPoints(measurements: readonly Measurement[], anchor: DayKey): WeightPoint[] {
  const since = fromIsoDate(anchor).setHours(12) - REACH_MS;
  return measurements
    .flatMap(({ date, weight }) => {
      const value = enteredNumber(weight) ?? 0;
      const time = parseWallTime(date)?.getTime() ?? 0;
      return value > 0 && time >= since ? [{ time, value }] : [];
    })
    .sort((a, b) => a.time - b.time);
}
