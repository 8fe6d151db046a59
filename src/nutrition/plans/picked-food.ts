import {
  convertAmountBetweenUnits,
  defaultAmountForFood,
  isLikelyGramWeight,
} from "@/domain/nutrition/food-amounts";
import { recipeIngredientsAsFoods } from "@/domain/nutrition/recipe-ingredients";
import type { Food, Recipe } from "@/domain/nutrition/records";

/** A food on its way into a planned meal. Its values are those of one serving, not of the amount. */
export type PickedFood = Food & { id: string; quantity: number; unit: string };

/** Takes back what was added by one call. `onOfferEnded` hears when that is no longer offered. */
export type UndoAdding = (() => unknown) & { onOfferEnded?: () => void };

/**
 * Writes picked foods into a meal. When one could not be added it rejects; the error's `undo` takes back those that
 * were.
 */
// biome-ignore lint/suspicious/noConfusingVoidType: a function that answers nothing fits too
export type AddPickedFoods = (foods: PickedFood[]) => Promise<UndoAdding | void>;

type Amount = Pick<PickedFood, "quantity" | "unit">;

/** A plan takes "20 oz" for 20 g, because some of its older rows are meant so. The weight says what was chosen. */
function asPlanReads<Picked extends Food & Amount>(food: Picked): Picked {
  const { quantity, unit } = food;
  if (!isLikelyGramWeight(quantity, unit)) return food;
  return { ...food, quantity: convertAmountBetweenUnits(quantity, unit, "g", food), unit: "g" };
}

const withId = (food: Food & Amount): PickedFood[] =>
  food.id ? [{ ...asPlanReads(food), id: food.id }] : [];

/** One serving, as a row of a list adds it. */
export function servingOf(food: Food): PickedFood[] {
  const { quantity, unit } = defaultAmountForFood(food);
  return withId({ ...food, quantity, unit });
}

/** An amount of one's choice. */
export const amountOf = (food: Food, { quantity, unit }: Amount): PickedFood[] =>
  withId({ ...food, quantity, unit });

/** What one serving of a recipe is made of. */
export const ingredientsOf = (recipe: Recipe): PickedFood[] =>
  recipeIngredientsAsFoods(recipe).flatMap(withId);
