import { useState } from "react";
import { isStillDue } from "@/domain/nutrition/next-meal";
import {
  minutesOfDay,
  type PlannedDay,
  type PlannedMealEntry,
  plannedMealEntries,
} from "@/domain/nutrition/planned-meals";
import { useAfterLongAbsence } from "@/frame/page/use-after-long-absence";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";

/**
 * The meal selected at first: today the next one that is due, or the one nearest in time if none is; on another day the
 * first.
 */
function defaultMeal(
  entries: readonly PlannedMealEntry[],
  { isToday, nowMinutes }: { isToday: boolean; nowMinutes: number },
): PlannedMealEntry | undefined {
  const meals = entries.filter(({ itemCount }) => itemCount > 0);
  if (!isToday) return meals[0];
  const away = ({ slotMinutes }: PlannedMealEntry) => Math.abs(slotMinutes - nowMinutes);
  const [nearest] = [...meals].sort((one, other) => away(one) - away(other));
  return meals.find((meal) => isStillDue(meal, nowMinutes)) ?? nearest;
}

/**
 * A day's meals and the selected one. It is selected as soon as the data are ready, and then changes only by a press,
 * or when the user returns after an hour.
 */
export function useShownMeal(
  { isoDate, ...day }: PlannedDay & { isoDate: DayKey },
  { isToday, isReady }: { isToday: boolean; isReady: boolean },
) {
  const [selection, setSelection] = useState<{ day: DayKey; id: string; at: number } | null>(null);
  const select = (id: string) => setSelection({ day: isoDate, id, at: now() });
  useAfterLongAbsence(selection?.at ?? Number.POSITIVE_INFINITY, () => setSelection(null));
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
