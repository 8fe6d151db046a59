import { useState } from "react";
import { isStillDue } from "@/domain/nutrition/next-meal";
import {
  minutesOfDay,
  type PlannedDay,
  type PlannedMealEntry,
  plannedMealEntries,
} from "@/domain/nutrition/planned-meals";
import { useLongAway } from "@/frame/page/use-long-away";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";

/**
 * The meal that a day begins with: today the next one to eat, and after the last one that of the hour, also if an earlier
 * one was left out; on another day the first.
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
 * A day's meals, and which of them shows. That is chosen as soon as it can be, and then moves only at a press. Whoever
 * comes back an hour after that is about to eat another meal: it is chosen anew.
 */
export function useShownMeal(
  { isoDate, ...day }: PlannedDay & { isoDate: DayKey },
  { isToday, isReady }: { isToday: boolean; isReady: boolean },
) {
  const [selection, setSelection] = useState<{ day: DayKey; id: string; at: number } | null>(null);
  const select = (id: string) => setSelection({ day: isoDate, id, at: now() });
  useLongAway(selection?.at ?? Number.POSITIVE_INFINITY, () => setSelection(null));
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
