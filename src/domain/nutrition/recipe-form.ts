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
 * What a recipe holds beyond its listed foods: that of ingredients known by name only. Nobody can say which of them
 * holds how much.
 */
export function unlistedMacros(recipe: Recipe | null | undefined, opened: readonly IngredientRow[]): Macros {
  const stored = multiplyMacros(recipe, Math.max(1, numberOrZero(recipe?.servings)));
  const listed = sumIngredientMacros(opened);
  const beyond = MACROS.map((key) => [key, Math.max(0, stored[key] - listed[key])]);
  return { ...NOTHING, ...Object.fromEntries(beyond) };
}

/** What one serving holds. The unlisted part counts as long as an ingredient is there that it may come from. */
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

/** What the editor doesn't show goes back as it is stored: a server might take what isn't sent as emptied. */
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

/** The ingredients that are stored by now, without those that were removed in the editor, and with the added ones. */
function withEditedRows(
  stored: readonly IngredientRow[],
  opened: readonly IngredientRow[],
  rows: readonly IngredientRow[],
): IngredientRow[] {
  const others = [...stored];
  const take = (found: IngredientRow | undefined) => found && others.splice(others.indexOf(found), 1)[0];
  const equalTo = (row: IngredientRow) => others.find((one) => jsonOf(one) === jsonOf(row));
  for (const kept of opened.filter((row) => rows.includes(row))) take(equalTo(kept));
  // A try whose answer got lost may have added it already.
  const added = rows.filter((row) => !opened.includes(row) && !take(equalTo(row)));
  const removed = opened
    .filter((row) => !rows.includes(row))
    // Its amount may have been corrected meanwhile.
    .map((row) => take(equalTo(row) ?? others.find(({ foodId }) => foodId && foodId === row.foodId)));
  return [...stored.filter((row) => !removed.includes(row)), ...added];
}

type Edited = Omit<RecipeForm, "unlisted">;

/**
 * The stored recipe with what was changed in the editor, and nothing else: another phone or a review may have changed the
 * rest since the editor was opened.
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

/** "150 g"; nothing for an ingredient whose amount was never told apart from its name. */
export function ingredientAmountText({ quantity, unit, stored }: IngredientRow, t: Translate): string {
  const isTold = stored === undefined || (typeof stored === "object" && numberOrZero(stored.quantity) > 0);
  if (!isTold) return "";
  return formatAmountLabel(quantity, unit, unitLabel(unit, t));
}
