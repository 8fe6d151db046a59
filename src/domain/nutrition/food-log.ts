import type { Translate } from "@/i18n/translate";
import { numberOrZero, roundTo } from "../numbers";
import { asArray } from "../replies";
import { multiplyMacros } from "./food-amounts";
import { isSnackSlot, type MealSlotKey } from "./meal-slots";
import {
  dayTypeFromIso,
  inferPlanMealKey,
  planMealLabel,
  planMealSlotLabel,
  sortPlanMealsBySlot,
} from "./plan-meals";
import { mealsForDay } from "./plan-week";
import type { MacroFields, Macros, NutritionPlan, PlanMeal, PlanMealFood } from "./records";

/** A meal of today's plan to which food can be logged. */
export interface MealSlotOption {
  /** The id of the planned meal. */
  id?: string;
  dayType: string;
  mealTiming?: string | null;
  mealKey: MealSlotKey;
  label: string;
}

export function mealSlotOptions(plan: NutritionPlan | null, day: string, t: Translate): MealSlotOption[] {
  const dayType = dayTypeFromIso(day);
  return sortPlanMealsBySlot(mealsForDay(plan?.meals, dayType)).map((meal) => {
    const mealKey = inferPlanMealKey(meal);
    return {
      id: meal.id,
      dayType,
      mealTiming: meal.mealTiming,
      mealKey,
      // Any snack can be logged to a snack slot, even if the plan has a "Pre-workout" there.
      label: isSnackSlot(mealKey) ? planMealSlotLabel(mealKey, t) : planMealLabel(meal, t),
    };
  });
}

/** The name of the planned meal in a slot; undefined where there is none, or where two have different ones. */
export function plannedNameOf(slot: string, mealSlots: readonly MealSlotOption[]): string | undefined {
  const names = new Set(mealSlots.filter(({ mealKey }) => mealKey === slot).map(({ label }) => label));
  return names.size === 1 ? [...names][0] : undefined;
}

const slotOf = (meal: PlanMeal): string => String(inferPlanMealKey(meal) || meal.mealTiming).toLowerCase();

/** The meal to which something is logged: its slot, and the id of the planned meal if one was chosen. */
interface LoggedTo {
  meal: string;
  mealId?: string;
}

/**
 * The planned food that a logged food fulfils: the same food in the same meal of the day, where all snacks count as one
 * meal.
 */
export function findMatchingPlanMealFoodId(
  plan: NutritionPlan | null | undefined,
  day: string,
  { meal, mealId }: LoggedTo,
  foodId: string | null | undefined,
): string | null {
  if (!plan || !foodId) return null;
  const slot = meal.toLowerCase();
  const meals = mealsForDay(plan.meals, dayTypeFromIso(day));
  const nearestFirst = [
    ...meals.filter(({ id }) => id && id === mealId),
    ...meals.filter((planned) => slotOf(planned) === slot),
    ...meals.filter((planned) => isSnackSlot(slotOf(planned)) && isSnackSlot(slot)),
  ];
  const isThisFood = (planned: PlanMealFood) => (planned?.foodId ?? planned?.food?.id) === foodId;
  const found = nearestFirst.map(({ foods }) => asArray(foods).find(isThisFood)?.id);
  return found.find(Boolean) ?? null;
}

/** The macros of 100 g, calculated from those of an eaten amount. */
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
