// Ready for use: no screen needs it yet.

import { asArray } from "../replies";
import type { PlanMeal } from "./records";

type KeyedMeal = Pick<PlanMeal, "dayType" | "mealKey" | "name" | "localId">;

/** A key for a plan's meal that survives saving, which changes the ids. */
export const stableMealKey = (meal: KeyedMeal | null | undefined): string | null =>
  meal ? [meal.dayType || "everyday", meal.mealKey || "", meal.name || ""].join("|") : null;

export const findMealByKey = <Meal extends KeyedMeal>(
  meals: readonly Meal[] | null | undefined,
  key: string | null | undefined,
): Meal | null =>
  (key && asArray(meals).find((meal) => meal?.localId === key || stableMealKey(meal) === key)) || null;
