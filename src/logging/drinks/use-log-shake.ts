import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import { idOfNew } from "@/hooks/core/id-of-new";
import { useTakeBackMeal } from "@/hooks/day/daily-logs";
import { useLogNutrition } from "@/hooks/nutrition/nutrition";
import type { DayKey } from "@/platform/today";
import type { ShakeMeal } from "./log-count";

/** Adds what a shake holds to the day's food. Gives what takes it back. */
export function useLogShake() {
  const log = useLogNutrition({ tellFailure: "app.searchSheet.logError" });
  const takeBack = useTakeBackMeal({ tellFailure: "app.searchSheet.logError" });

  return (day: DayKey, { name, ...macros }: ShakeMeal): (() => Promise<void>) => {
    const payload = {
      mealName: name,
      ...macros,
      mealTiming: resolveFoodLogSlot(),
      date: `${day}T12:00:00.000Z`,
    };
    // The notice has told a failure already; then there is nothing to take back.
    const logged = log.mutateAsync({ type: "MEAL_COMPLETED", payload }).catch(() => null);
    return async () => {
      const id = idOfNew(await logged);
      if (id) takeBack.mutate(id);
    };
  };
}
