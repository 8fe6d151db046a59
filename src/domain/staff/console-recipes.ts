import { filterFields } from "../filter-fields";
import { enteredNumber, numberBlankAsZero } from "../numbers";
import type { Recipe } from "../nutrition/records";
import { typedAmount } from "../nutrition/typed-amount";
import { localizedName } from "../replies";

// The superadmin's form for a recipe of the library: every field is text, with one ingredient or step per line.

type Ingredient = NonNullable<Recipe["ingredients"]>[number];
type Step = NonNullable<Recipe["instructions"]>[number];

export const RECIPE_VALUES = ["calories", "protein", "carbs", "fat"] as const;
const NUMBERS = ["servings", ...RECIPE_VALUES] as const;

export const linesOf = (text?: string | null): string[] =>
  (text ?? "")
    .split("\n")
    .map((line) => line.trim())
    .filter(Boolean);

/** Undefined for an empty text, null for an invalid number. */
export const optionalNumber = (text?: string | null): number | null | undefined =>
  text ? numberBlankAsZero(text) : undefined;

const onOneLine = (text: unknown): string =>
  String(text ?? "")
    .replace(/\s+/g, " ")
    .trim();

const ingredientLine = (ingredient: Ingredient, locale: string): string =>
  onOneLine(typeof ingredient === "string" ? ingredient : localizedName(ingredient?.name, locale));

const stepLine = (step: Step): string =>
  onOneLine(typeof step === "string" ? step : step?.text || step?.step);

const numberText = (value: unknown): string => String(enteredNumber(value) ?? "");

export const recipeToForm = (recipe: Recipe, locale: string) => ({
  title: recipe.title ?? "",
  description: recipe.description ?? "",
  category: recipe.category ?? "",
  difficulty: recipe.difficulty ?? "",
  cuisine: recipe.cuisine ?? "",
  servings: numberText(recipe.servings) || "1",
  calories: numberText(recipe.calories),
  protein: numberText(recipe.protein),
  carbs: numberText(recipe.carbs),
  fat: numberText(recipe.fat),
  ingredientsText: linesOf(
    (recipe.ingredients ?? []).map((one) => ingredientLine(one, locale)).join("\n"),
  ).join("\n"),
  instructionsText: linesOf((recipe.instructions ?? []).map(stepLine).join("\n")).join("\n"),
});
export type SaRecipeForm = ReturnType<typeof recipeToForm>;

/** The numbers that are invalid or negative. An unedited stored number may have any decimals. */
export const unreadableInRecipe = (
  form: SaRecipeForm,
  stored: SaRecipeForm | null,
): ReadonlySet<keyof SaRecipeForm> =>
  new Set(NUMBERS.filter((field) => typedAmount(form[field], stored?.[field]) === null));

interface StoredLine<Item> {
  line: string;
  item: Item;
}

const isEqual = (one: string, other: string): boolean => one === other;

const wordsOf = (line: string): string[] => line.toLowerCase().match(/\p{L}{3,}/gu) ?? [];
const sharesWord = (one: string, other: string): boolean => {
  const words = wordsOf(other);
  return wordsOf(one).some((word) => words.includes(word));
};

/**
 * Matches each line with the stored one that it replaces. Equal lines match first; between them, a line that shares a
 * word with a stored one counts as that one reworded. If as many lines are left as stored ones, they match by position.
 */
function matchedLines<Item>(
  stored: readonly StoredLine<Item>[],
  lines: readonly string[],
): (StoredLine<Item> | undefined)[] {
  for (const isSame of [isEqual, sharesWord])
    for (const [at, line] of lines.entries()) {
      const place = stored.findIndex((one) => isSame(one.line, line));
      if (place >= 0)
        return [
          ...matchedLines(stored.slice(0, place), lines.slice(0, at)),
          stored[place],
          ...matchedLines(stored.slice(place + 1), lines.slice(at + 1)),
        ];
    }
  return lines.map((_, at) => (lines.length === stored.length ? stored[at] : undefined));
}

/** The items of the lines. An unchanged line, even if it was moved, keeps its stored item. */
function itemsFrom<Item>(
  stored: readonly StoredLine<Item>[],
  text: string,
  typed: (line: string, before?: Item) => Item,
): Item[] {
  const lines = linesOf(text);
  const places = matchedLines(
    stored.filter(({ line }) => line),
    lines,
  );
  return lines.map((line, at) => {
    const same = [places[at], ...stored].find((one) => one?.line === line);
    return same ? same.item : typed(line, places[at]?.item);
  });
}

const beginsWithNumber = (line: string): boolean => /^\p{N}/u.test(line);

/** A reworded line may name another food, so only the stored amount is kept, unless the line now begins with one. */
function typedIngredient(name: string, before?: Ingredient): Ingredient {
  if (!before || typeof before === "string") return { name };
  if (beginsWithNumber(name) && !beginsWithNumber(localizedName(before.name))) return { name };
  return { name, ...filterFields(before, (field) => ["amount", "quantity", "unit"].includes(field)) };
}

/** The recipe's field for a field of the form. */
type Stored<Field> = Field extends `${infer Name}Text` ? Name : Field;

const recipeBody = (form: SaRecipeForm, stored: Recipe, locale: string) =>
  ({
    title: form.title,
    description: form.description || null,
    category: form.category || null,
    difficulty: form.difficulty || null,
    cuisine: form.cuisine || null,
    servings: optionalNumber(form.servings) || 1,
    calories: optionalNumber(form.calories) ?? null,
    protein: optionalNumber(form.protein) ?? null,
    carbs: optionalNumber(form.carbs) ?? null,
    fat: optionalNumber(form.fat) ?? null,
    ingredients: itemsFrom(
      (stored.ingredients ?? []).map((item) => ({ item, line: ingredientLine(item, locale) })),
      form.ingredientsText,
      typedIngredient,
    ),
    instructions: itemsFrom<Step>(
      (stored.instructions ?? []).map((item) => ({ item, line: stepLine(item) })),
      form.instructionsText,
      (line) => line,
    ),
  }) satisfies Record<Stored<keyof SaRecipeForm>, unknown>;
type RecipeBody = ReturnType<typeof recipeBody>;

/** What is empty is left out. */
export const newRecipe = (form: SaRecipeForm): Partial<RecipeBody> =>
  filterFields(recipeBody(form, {}, "en"), (_, value) => value !== null);

/** Only the changed fields: others may have been edited elsewhere since. Empty ones are cleared. */
export const changedRecipe = (
  form: SaRecipeForm,
  changes: Partial<SaRecipeForm>,
  stored: Recipe,
  locale: string,
): Partial<RecipeBody> =>
  filterFields(recipeBody(form, stored, locale), (field) => field in changes || `${field}Text` in changes);
