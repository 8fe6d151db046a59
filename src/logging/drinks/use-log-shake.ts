import { utcNoonOf } from "@/domain/dates";
import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import { createdIdOf } from "@/hooks/core/created-id";
import { useUndoMealLog } from "@/hooks/day/daily-logs";
import { useLogNutrition } from "@/hooks/nutrition/nutrition";
import type { DayKey } from "@/platform/today";
import type { ShakeMeal } from "./log-count";

/** Adds a shake's macros to the day's food; returns a function that undoes it. */
export function useLogShake() {
  const log = useLogNutrition({ tellFailure: "app.searchSheet.logError" });
  const undoMealLog = useUndoMealLog({ tellFailure: "app.searchSheet.logError" });

  return (day: DayKey, { name, ...macros }: ShakeMeal): (() => Promise<void>) => {
    const payload = {
      mealName: name,
      ...macros,
      mealTiming: resolveFoodLogSlot(),
      date: utcNoonOf(day),
    };
    // The error has been reported, and there is nothing to undo.
    const logged = log.mutateAsync({ type: "MEAL_COMPLETED", payload }).catch(() => null);
    return async () => {
      const id = createdIdOf(await logged);
      if (id) undoMealLog.mutate(id);
    };
  };
}
