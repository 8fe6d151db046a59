import { useState } from "react";
import { dayTypeFromIso } from "@/domain/nutrition/plan-meals";
import type { NutritionPlanView } from "@/domain/nutrition/plan-view";
import { firstDayWithMeals } from "@/domain/nutrition/plan-week";
import type { WeekDayType } from "@/domain/nutrition/records";
import { today } from "@/platform/today";

/** The selected plan and day. Both stay while the plan is in the list. With `isSelf` the first day is today's. */
export function useShownPlan(plans: readonly NutritionPlanView[], isSelf = false) {
  const [shown, setShown] = useState<{ planId?: string; day: WeekDayType }>({ day: "monday" });
  const plan =
    plans.find(({ id }) => id === shown.planId) ?? plans.find(({ meals }) => meals.length > 0) ?? plans[0];
  const show = (next: NutritionPlanView | undefined) =>
    setShown({ planId: next?.id, day: isSelf ? dayTypeFromIso(today()) : firstDayWithMeals(next?.meals) });
  if (plan?.id !== shown.planId) show(plan);
  return {
    plan,
    day: shown.day,
    setDay: (day: WeekDayType) => setShown({ planId: plan?.id, day }),
    selectPlan: (next: NutritionPlanView) => {
      if (next.id !== plan?.id) show(next);
    },
  };
}
