import type { Translate } from "@/i18n/translate";
import { numberOrZero, roundTo } from "../numbers";
import { formatAmountLabel, multiplyMacros, unitLabel } from "./food-amounts";
import { sumMacros } from "./macros";
import {
  type IngredientRow,
  ingredientsToRecipeJson,
  perServingMacros,
  recipeJsonToIngredients,
  sumIngredientMacros,
} from "./recipe-ingredients";
import type { Macros, Recipe } from "./records";

const NOTHING: Macros = { calories: 0, protein: 0, carbs: 0, fat: 0 };
const MACROS = ["calories", "protein", "carbs", "fat"] as const;

/**
 * The macros of a recipe beyond its listed foods. They come from ingredients that have only a name, in unknown shares.
 */
export function unlistedMacros(recipe: Recipe | null | undefined, opened: readonly IngredientRow[]): Macros {
  const stored = multiplyMacros(recipe, Math.max(1, numberOrZero(recipe?.servings)));
  const listed = sumIngredientMacros(opened);
  const beyond = MACROS.map((key) => [key, Math.max(0, stored[key] - listed[key])]);
  return { ...NOTHING, ...Object.fromEntries(beyond) };
}

/** The macros of one serving. The unlisted part counts as long as any ingredient is left that it may come from. */
export function servingMacros(rows: readonly IngredientRow[], unlisted: Macros, servings: unknown): Macros {
  const { grams, ...listed } = sumIngredientMacros(rows);
  const whole = sumMacros([listed, rows.some(({ stored }) => stored !== undefined) ? unlisted : NOTHING]);
  const { calories, protein, carbs, fat } = perServingMacros({ grams, ...whole }, servings);
  return { calories, protein, carbs, fat };
}

interface RecipeForm {
  title: string;
  servings: number;
  rows: readonly IngredientRow[];
  unlisted: Macros;
}

/** Fields that the editor doesn't show are sent back as stored: the server might clear missing ones. */
const unshownFields = ({ instructions, isPrivate }: Recipe): Pick<Recipe, "instructions" | "isPrivate"> => ({
  ...(instructions && { instructions }),
  ...(typeof isPrivate === "boolean" && { isPrivate }),
});

/** The fields that the editor shows. */
export function recipePayload({ title, servings, rows, unlisted }: RecipeForm) {
  const macros = Object.entries(servingMacros(rows, unlisted, servings));
  return {
    title: title.trim(),
    servings: Math.max(1, servings),
    ...(Object.fromEntries(macros.map(([key, value]) => [key, roundTo(value, 1)])) as unknown as Macros),
    ingredients: ingredientsToRecipeJson(rows),
  };
}

const jsonOf = (row: IngredientRow): string => JSON.stringify(ingredientsToRecipeJson([row]));

/** Applies the rows added and removed in the editor to the ingredients as they are stored now. */
function withEditedRows(
  stored: readonly IngredientRow[],
  opened: readonly IngredientRow[],
  rows: readonly IngredientRow[],
): IngredientRow[] {
  const others = [...stored];
  const take = (found: IngredientRow | undefined) => found && others.splice(others.indexOf(found), 1)[0];
  const equalTo = (row: IngredientRow) => others.find((one) => jsonOf(one) === jsonOf(row));
  for (const kept of opened.filter((row) => rows.includes(row))) take(equalTo(kept));
  // An earlier try whose response got lost may have added it already.
  const added = rows.filter((row) => !opened.includes(row) && !take(equalTo(row)));
  const removed = opened
    .filter((row) => !rows.includes(row))
    // The amount may have been edited elsewhere since.
    .map((row) => take(equalTo(row) ?? others.find(({ foodId }) => foodId && foodId === row.foodId)));
  return [...stored.filter((row) => !removed.includes(row)), ...added];
}

type Edited = Omit<RecipeForm, "unlisted">;

/**
 * Applies only what was changed in the editor to the stored recipe: another phone or a review may have changed the rest
 * since the editor was opened.
 */
export function editedRecipe(stored: Recipe, opened: Edited, { title, servings, rows }: Edited) {
  const ingredients = recipeJsonToIngredients(stored.ingredients);
  return {
    ...unshownFields(stored),
    ...recipePayload({
      title: title === opened.title ? (stored.title ?? title) : title,
      servings: servings === opened.servings ? numberOrZero(stored.servings) : servings,
      rows: withEditedRows(ingredients, opened.rows, rows),
      unlisted: unlistedMacros(stored, ingredients),
    }),
  };
}

/** "150 g"; empty for an ingredient whose amount is part of its name. */
export function ingredientAmountText({ quantity, unit, stored }: IngredientRow, t: Translate): string {
  const isTold = stored === undefined || (typeof stored === "object" && numberOrZero(stored.quantity) > 0);
  if (!isTold) return "";
  return formatAmountLabel(quantity, unit, unitLabel(unit, t));
}
