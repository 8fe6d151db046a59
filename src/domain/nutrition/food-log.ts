import type { Translate } from "@/i18n/translate";
import { numberOrZero, roundTo } from "../numbers";
import type { MacroFields, Macros, NutritionPlan, PlanMeal } from "../records";
import { asArray } from "../replies";
import { multiplyMacros } from "./food-amounts";
import { isSnackSlot, type MealSlotKey } from "./meal-slots";
import { dayTypeFromIso, inferPlanMealKey, planMealSlotLabel, sortPlanMealsBySlot } from "./plan-meals";
import { mealsForDay } from "./plan-week";

/** A meal that today's plan offers to log to. */
export interface MealSlotOption {
  id?: string;
  planId?: string;
  planMealId?: string;
  dayType: string;
  mealTiming?: string | null;
  mealKey: MealSlotKey;
  label: string;
  canEditPlan: boolean;
}

/** Whether a client made the plan: one that a coach made isn't theirs to change. */
export const isOwnPlan = (plan: NutritionPlan | null | undefined): boolean =>
  Boolean(plan?.clientId) && plan?.coachId === plan?.clientId;

export function mealSlotOptions(plan: NutritionPlan | null, day: string, t: Translate): MealSlotOption[] {
  const dayType = dayTypeFromIso(day);
  return sortPlanMealsBySlot(mealsForDay(plan?.meals, dayType)).map((meal) => {
    const mealKey = inferPlanMealKey(meal);
    return {
      id: meal.id,
      planId: plan?.id,
      planMealId: meal.id,
      dayType,
      mealTiming: meal.mealTiming,
      mealKey,
      label: planMealSlotLabel(mealKey, t),
      canEditPlan: isOwnPlan(plan),
    };
  });
}

const isSameSlot = (meal: PlanMeal, slot: string): boolean => {
  const key = String(inferPlanMealKey(meal) || meal.mealTiming).toLowerCase();
  return key === slot || (isSnackSlot(key) && isSnackSlot(slot));
};

/** The planned food that a meal fulfils: the same food in the same slot of the day; any snack stands for any other. */
export function findMatchingPlanMealFoodId(
  plan: NutritionPlan | null | undefined,
  day: string,
  slot: string,
  foodId: string | null | undefined,
): string | null {
  if (!plan || !foodId) return null;
  const planned = mealsForDay(plan.meals, dayTypeFromIso(day))
    .filter((meal) => isSameSlot(meal, slot.toLowerCase()))
    .map((meal) => asArray(meal.foods).find((food) => (food?.foodId ?? food?.food?.id) === foodId)?.id);
  return planned.find(Boolean) ?? null;
}

/** What 100 g hold of something of which only an eaten amount is known. */
export function nutritionPerHundredGrams(nutrition: MacroFields | null | undefined, grams: unknown): Macros {
  return multiplyMacros(nutrition, 100 / Math.max(1, numberOrZero(grams) || 100));
}

/** "Egg · 155 kcal · 100 g" */
export const formatLoggedFoodSummary = (
  name: string,
  { calories, weight }: MacroFields & { weight?: unknown },
  t: Translate,
): string =>
  [
    name,
    `${roundTo(numberOrZero(calories))} ${t("foodSearch.kcal")}`,
    `${roundTo(numberOrZero(weight))} ${t("coach.nutrition.units.g")}`,
  ].join(" · ");
