import { buildWeekDayKeys, fromIsoDate, toIsoDate } from "../dates";
import { numberOrZero } from "../numbers";
import { asArray } from "../replies";
import { sumMealLogsMacros } from "./macros";
import type { MealLog } from "./records";

/** How a day with food went; its bowl shows it. */
export type NutritionDayState = "done" | "part" | "today" | "planned" | "missed";

const DAY_TARGET_TOLERANCE = 0.1;

/** How a day went against its energy target. */
export function dayStateFor({
  isoDate,
  todayIso,
  mealLogs,
  targetCalories,
}: {
  isoDate: string;
  todayIso: string;
  mealLogs: readonly MealLog[] | null | undefined;
  targetCalories: unknown;
}): NutritionDayState {
  if (isoDate > todayIso) return "planned";
  if (isoDate === todayIso) return "today";
  if (asArray(mealLogs).length === 0) return "missed";
  const target = numberOrZero(targetCalories);
  if (target <= 0) return "done";
  const ratio = sumMealLogsMacros(mealLogs).calories / target;
  return Math.abs(ratio - 1) <= DAY_TARGET_TOLERANCE ? "done" : "part";
}

export interface WeekDay {
  iso: string;
  date: Date;
  /** Monday is 0. */
  weekdayIndex: number;
}

/** The week that holds a day, Monday first. */
export const currentWeekDays = (isoDate: string): WeekDay[] =>
  buildWeekDayKeys(fromIsoDate(isoDate)).map((date, weekdayIndex) => ({
    iso: toIsoDate(date),
    date,
    weekdayIndex,
  }));
