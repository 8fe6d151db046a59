import { numberOrZero } from "../numbers";
import { defaultAmountForFood, scaleFoodMacros } from "./food-amounts";
import type { Food, Macros } from "./records";

/** An amount of a food as it is logged; `macros.weight` is in grams. */
interface LoggedServing {
  quantity: number;
  unit: string;
  macros: Macros & { weight: number; unit: string };
}

function serving(food: Food, quantity: number, unit: string): LoggedServing {
  const { grams, calories, protein, carbs, fat } = scaleFoodMacros(food, quantity, unit);
  return { quantity, unit, macros: { calories, protein, carbs, fat, weight: grams, unit } };
}

/** One serving in whole grams: what a plus adds. */
export const servingInGrams = (food: Food): LoggedServing =>
  serving(food, defaultAmountForFood(food).quantity, "g");

/** One serving in the words in which it was entered, unless "12 pieces" would read as twelve of them. */
export function servingAsEntered(food: Food): LoggedServing {
  const entered = numberOrZero(food.servingSize);
  const unit = food.servingUnit || "g";
  const { scale } = scaleFoodMacros(food, entered, unit);
  return Math.abs(scale - 1) < 0.001 ? serving(food, entered, unit) : servingInGrams(food);
}
