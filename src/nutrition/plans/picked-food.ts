import {
  convertAmountBetweenUnits,
  defaultAmountForFood,
  isLikelyGramWeight,
} from "@/domain/nutrition/food-amounts";
import { recipeIngredientsAsFoods } from "@/domain/nutrition/recipe-ingredients";
import type { Food, Recipe } from "@/domain/nutrition/records";

/** A food to add to a planned meal. Its values are those of one serving, not of the amount. */
export type PickedFood = Food & { id: string; quantity: number; unit: string };

/** Undoes what one call has added. `onOfferEnded` is called when the undo is no longer offered. */
export type UndoAdding = (() => unknown) & { onOfferEnded?: () => void };

/** Writes picked foods into a meal. Rejects if one can't be added; the error's `undo` removes those that were. */
// biome-ignore lint/suspicious/noConfusingVoidType: a function that answers nothing fits too
export type AddPickedFoods = (foods: PickedFood[]) => Promise<UndoAdding | void>;

type Amount = Pick<PickedFood, "quantity" | "unit">;

/** Plans interpret "20 oz" as 20 g, since some older rows were meant that way. Such an amount is converted to grams. */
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

/** The chosen amount of a food. */
export const amountOf = (food: Food, { quantity, unit }: Amount): PickedFood[] =>
  withId({ ...food, quantity, unit });

/** What one serving of a recipe is made of. */
export const ingredientsOf = (recipe: Recipe): PickedFood[] =>
  recipeIngredientsAsFoods(recipe).flatMap(withId);
