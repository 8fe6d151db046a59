import type { AllFields } from "../all-fields";
import { nextLocalId } from "../local-id";
import { numberOrZero, roundTo } from "../numbers";
import { localizedName } from "../replies";
import { amountToGrams, type EnergySplit, multiplyMacros, referenceServingGrams } from "./food-amounts";
import { sumMacros } from "./macros";
import type { MacroFields, Macros, Recipe, RecipeIngredient } from "./records";

type StoredIngredient = RecipeIngredient | string;

/**
 * An ingredient in the recipe editor: its amount for the whole recipe, with the food's values per serving of
 * `servingSize` grams. Fill these from `foodInGrams`, since the row stores no serving unit.
 */
export interface IngredientRow extends Macros {
  localId: string;
  foodId: string;
  name: string;
  quantity: number | string;
  unit: string;
  servingSize: number;
  imageUrl: string;
  /** An ingredient that names no food, as it was stored: saving gives it back untouched. */
  stored?: StoredIngredient;
}

export const emptyRecipeIngredient = (fields: Partial<IngredientRow> = {}): IngredientRow => ({
  localId: nextLocalId("ing"),
  foodId: "",
  name: "",
  quantity: 100,
  unit: "g",
  calories: 0,
  protein: 0,
  carbs: 0,
  fat: 0,
  servingSize: 100,
  imageUrl: "",
  ...fields,
});

export interface IngredientTotals extends Macros {
  grams: number;
}

export function sumIngredientMacros(rows: readonly IngredientRow[] | null | undefined): IngredientTotals {
  const amounts = (rows ?? []).map((row) => ({ row, grams: amountToGrams(row.quantity, row.unit, row) }));
  return {
    grams: amounts.reduce((sum, { grams }) => sum + grams, 0),
    ...sumMacros(amounts.map(({ row, grams }) => multiplyMacros(row, grams / referenceServingGrams(row)))),
  };
}

const atLeastOne = (servings: unknown) => Math.max(1, numberOrZero(servings));

export function perServingMacros(totals: IngredientTotals, servings: unknown): IngredientTotals {
  const share = 1 / atLeastOne(servings);
  return { grams: totals.grams * share, ...multiplyMacros(totals, share) };
}

/** The weight of one serving in whole grams; null if an ingredient has only a name. */
export function recipeServingGrams(recipe: Recipe): number | null {
  const rows = recipeJsonToIngredients(recipe.ingredients);
  if (rows.some(({ stored }) => stored !== undefined)) return null;
  return roundTo(perServingMacros(sumIngredientMacros(rows), recipe.servings).grams) || null;
}

/** The shares of the energy in percent, each rounded by itself. Those of `macroCalorieShares` always sum to 100. */
export function macroSharesFromTotals(totals: MacroFields | null | undefined): EnergySplit {
  const { carbs, fat, protein } = multiplyMacros(totals, 1);
  const energy = carbs * 4 + fat * 9 + protein * 4;
  const percent = (part: number) => (energy > 0 ? roundTo((part / energy) * 100) : 0);
  return {
    carbsPercent: percent(carbs * 4),
    fatPercent: percent(fat * 9),
    proteinPercent: percent(protein * 4),
  };
}

/** The list to store. New rows that name no food are left out. */
export const ingredientsToRecipeJson = (rows: readonly IngredientRow[]): StoredIngredient[] =>
  rows.flatMap((row) => {
    if (!row.foodId) return row.stored ?? [];
    const ingredient: AllFields<RecipeIngredient> = {
      foodId: row.foodId,
      name: row.name,
      quantity: numberOrZero(row.quantity),
      unit: row.unit || "g",
      ...multiplyMacros(row, 1),
      servingSize: numberOrZero(row.servingSize) || 100,
      imageUrl: row.imageUrl || "",
    };
    return ingredient;
  });

function rowOf(stored: StoredIngredient): IngredientRow {
  if (typeof stored === "string") return emptyRecipeIngredient({ name: stored, stored });
  const read: Omit<IngredientRow, "localId"> = {
    foodId: stored.foodId || "",
    name: localizedName(stored.name),
    quantity: numberOrZero(stored.quantity ?? 100),
    unit: stored.unit || "g",
    ...multiplyMacros(stored, 1),
    servingSize: numberOrZero(stored.servingSize ?? 100),
    imageUrl: stored.imageUrl || "",
    ...(!stored.foodId && { stored }),
  };
  return emptyRecipeIngredient(read);
}

const isIngredient = (value: unknown): value is StoredIngredient =>
  typeof value === "string" || (typeof value === "object" && value !== null);

export const recipeJsonToIngredients = (ingredients: unknown): IngredientRow[] =>
  Array.isArray(ingredients) ? ingredients.filter(isIngredient).map(rowOf) : [];

// An ingredient's serving is a weight. With "cup" beside it, 5 g of a spice would read as five cups.
const isWeightBeside = (servingUnit: string, row: IngredientRow) =>
  referenceServingGrams({ ...row, servingUnit }) === referenceServingGrams(row);

/** The foods in a number of servings of a recipe, for a meal plan. */
export function recipeIngredientsAsFoods(recipe: Recipe | null | undefined, servings: unknown = 1) {
  const factor = Math.max(0.25, numberOrZero(servings) || 1) / atLeastOne(recipe?.servings);
  return recipeJsonToIngredients(recipe?.ingredients)
    .filter((row) => row.foodId)
    .map((row) => ({
      id: row.foodId,
      name: row.name,
      quantity: roundTo(numberOrZero(row.quantity) * factor, 2),
      unit: row.unit,
      servingUnit: isWeightBeside(row.unit, row) ? row.unit : "g",
      ...multiplyMacros(row, 1),
      servingSize: row.servingSize,
      imageUrl: row.imageUrl,
    }));
}
