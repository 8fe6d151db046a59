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

/** One serving in whole grams, as the plus button adds it. */
export const servingInGrams = (food: Food): LoggedServing =>
  serving(food, defaultAmountForFood(food).quantity, "g");

type EnteredServing = Pick<Food, "servingSize" | "servingUnit" | "calories">;

/**
 * A new food's serving in the unit in which it was entered; in grams if "12 pieces" would read as twelve servings.
 * `entered` is the serving of the form, since the food may have been saved as one piece of it.
 */
export function servingAsEntered(food: Food, entered: EnteredServing = food): LoggedServing {
  const asEntered = serving(food, numberOrZero(entered.servingSize), entered.servingUnit || "g");
  // The server may round what a piece holds.
  const share = asEntered.macros.calories / numberOrZero(entered.calories);
  return Math.abs(share - 1) < 0.1 ? asEntered : servingInGrams(food);
}
