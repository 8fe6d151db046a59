import { mealLogFoodMacros } from "@/domain/nutrition/macros";
import { planFoodMacros, resolvePlanFoodAmount } from "@/domain/nutrition/plan-meals";
import type { Macros, PlanMealFood } from "@/domain/nutrition/records";
import type { SoloSlotFood } from "@/domain/nutrition/solo-slots";
import { localizedName } from "@/domain/replies";
import type { MealPayload } from "@/hooks/nutrition/eaten-meals";
import type { Translate } from "@/i18n/translate";

const energyOf = ({ calories, protein, carbs, fat }: Macros): Macros => ({ calories, protein, carbs, fat });

export const plannedFoodName = ({ food }: PlanMealFood, language: string, t: Translate): string =>
  localizedName(food?.name, language) || t("app.nutrition.unnamedFood");

/** The request body that logs a planned food as planned. */
export function plannedFoodPayload(
  planned: PlanMealFood,
  mealKey: string,
  language: string,
  t: Translate,
): MealPayload {
  const { quantity, unit } = resolvePlanFoodAmount(planned);
  return {
    foodId: planned.foodId || planned.food?.id,
    mealName: plannedFoodName(planned, language, t),
    ...energyOf(planFoodMacros(planned)),
    weight: quantity,
    unit,
    mealTiming: mealKey,
    planMealFoodId: planned.id,
  };
}

interface NewAmount extends Macros {
  weight: number;
  unit: string;
}

/** The request body that logs a food again, in the same or another amount. */
export function loggedFoodPayload({ name, mealLog, logFood }: SoloSlotFood, amount?: NewAmount): MealPayload {
  const { quantity, unit, food } = logFood;
  return {
    foodId: logFood.foodId || food?.id,
    mealName: name,
    ...energyOf(amount ?? mealLogFoodMacros(logFood)),
    weight: amount?.weight ?? quantity,
    unit: amount?.unit ?? (unit || undefined),
    mealTiming: mealLog.mealTiming ?? undefined,
  };
}
