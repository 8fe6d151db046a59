import { useState } from "react";
import { nextMealIndex } from "@/domain/nutrition/next-meal";
import {
  minutesOfDay,
  type PlannedDay,
  type PlannedMealEntry,
  plannedMealEntries,
} from "@/domain/nutrition/planned-meals";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";

/** The meal that a day begins with: today the next one to eat, or the one just eaten; on another day the first. */
function defaultMeal(
  entries: readonly PlannedMealEntry[],
  { isToday, nowMinutes }: { isToday: boolean; nowMinutes: number },
): PlannedMealEntry | undefined {
  const meals = entries.filter(({ itemCount }) => itemCount > 0);
  if (!isToday) return meals[0];
  const away = ({ slotMinutes }: PlannedMealEntry) => Math.abs(slotMinutes - nowMinutes);
  const [nearest] = [...meals].sort((one, other) => away(one) - away(other));
  return meals[nextMealIndex(meals, nowMinutes)] ?? nearest;
}

/**
 * A day's meals, and which of them shows. That is chosen once, as soon as it can be, and then moves only at a press.
 */
export function useShownMeal(
  { isoDate, ...day }: PlannedDay & { isoDate: DayKey },
  { isToday, isReady }: { isToday: boolean; isReady: boolean },
) {
  const [selection, setSelection] = useState<{ day: DayKey; id: string } | null>(null);
  const select = (id: string) => setSelection({ day: isoDate, id });
  const isChosen = selection?.day === isoDate;
  const openMealId = isChosen ? selection.id : undefined;
  const entries = plannedMealEntries({ ...day, isoDate, includeEmptyMeals: true, openMealId });
  const selected = entries.find(({ id }) => id === openMealId);
  const fallback = selected
    ? undefined
    : defaultMeal(entries, { isToday, nowMinutes: minutesOfDay(new Date(now())) });
  if (!isChosen && isReady && fallback) select(fallback.id);
  return { entries, shown: selected ?? fallback ?? entries[0], select };
}
