import type { TextKey } from "@/i18n/translate";
import type { Food } from "./records";

interface FoodQuickFilter {
  id: string;
  labelKey: TextKey;
  icon: string;
  /** The categories of the server's library, which has several spellings for some. */
  categories: readonly string[];
}

// biome-ignore format: a table
export const FOOD_QUICK_FILTERS = [
  { id: "meat", icon: "ph-meat", labelKey: "foodSearch.filters.meat", categories: ["beef", "pork", "lamb", "processed-meat", "Meat"] },
  { id: "chicken", icon: "ph-drumstick", labelKey: "foodSearch.filters.chicken", categories: ["poultry"] },
  { id: "seafood", icon: "ph-fish", labelKey: "foodSearch.filters.seafood", categories: ["seafood"] },
  { id: "eggs", icon: "ph-egg", labelKey: "foodSearch.filters.eggs", categories: ["eggs"] },
  { id: "milk", icon: "ph-milk", labelKey: "foodSearch.filters.milk", categories: ["dairy", "milk_and_dairy"] },
  { id: "produce", icon: "ph-carrot", labelKey: "foodSearch.filters.produce", categories: ["fruits", "fruit", "Fruit", "vegetables", "Vegetables", "vegetable"] },
  { id: "grains", icon: "ph-bread", labelKey: "foodSearch.filters.grains", categories: ["grains", "grains_legumes", "legumes", "carbs", "Carbohydrates", "bakery", "breakfast"] },
  { id: "nuts", icon: "ph-nut", labelKey: "foodSearch.filters.nuts", categories: ["nuts", "Nuts", "Seeds", "Nuts & Seeds"] },
  { id: "protein", icon: "ph-barbell", labelKey: "foodSearch.filters.protein", categories: ["protein", "Protein", "fats"] },
  { id: "sweets", icon: "ph-cookie", labelKey: "foodSearch.filters.sweets", categories: ["sweets", "Sweets", "dessert", "snacks", "snack", "Snacks", "Sweets & Snacks"] },
  { id: "beverages", icon: "ph-cup-soda", labelKey: "foodSearch.filters.beverages", categories: ["beverages", "beverage"] },
  { id: "sauces", icon: "ph-cooking-pot", labelKey: "foodSearch.filters.sauces", categories: ["sauces", "Sauce", "Dip", "spices", "Baking & Spices"] },
  { id: "meals", icon: "ph-hamburger", labelKey: "foodSearch.filters.meals", categories: ["meals", "fast-food", "Fast Food", "Prepared Foods"] },
  { id: "other", icon: "ph-dots-three", labelKey: "foodSearch.filters.other", categories: ["other", "baby"] },
] as const satisfies readonly FoodQuickFilter[];

/** The selected filters of a list of foods. */
export interface FoodFilters {
  readonly quickFilterIds: readonly string[];
  readonly dietFilterIds: readonly string[];
  readonly favoritesOnly: boolean;
}

interface FoodDietFilter {
  id: string;
  labelKey: TextKey;
  icon: (typeof FOOD_QUICK_FILTERS)[number]["icon"];
  /** Query parameters of the search. */
  params: Readonly<Record<string, string>>;
}

/** No diet is offered yet; whatever reads this table is ready for them. */
export const FOOD_DIET_FILTERS: readonly FoodDietFilter[] = [];

/** "Nuts & Seeds" and "nuts_seeds" are one category. */
const normalizeCategory = (category: unknown): string =>
  typeof category === "string" ? category.toLowerCase().replace(/[^a-z0-9]+/g, "") : "";

const CATEGORIES = new Map(
  FOOD_QUICK_FILTERS.map(({ id, categories }): [string, Set<string>] => [
    id,
    new Set(categories.map(normalizeCategory)),
  ]),
);

// A cache, since a list is filtered on every keystroke.
const known = new WeakMap<Food, string>();

function categoryOf(food: Food): string {
  const category = known.get(food) ?? normalizeCategory(food.category);
  known.set(food, category);
  return category;
}

/** The categories of the filters, as the server has them. */
export const categoriesForFilters = (ids: readonly string[]): string[] =>
  ids.flatMap((id) => FOOD_QUICK_FILTERS.find((filter) => filter.id === id)?.categories ?? []);

export const foodMatchesFilters = (food: Food, ids: readonly string[]): boolean =>
  ids.length === 0 || ids.some((id) => CATEGORIES.get(id)?.has(categoryOf(food)));

/** The query parameters of the chosen diets. Everything that foods have to be "free" of is joined in one list. */
export function dietParamsForFilters(
  ids: readonly string[],
  filters = FOOD_DIET_FILTERS,
): Record<string, string> {
  const params: Record<string, string> = {};
  const free: string[] = [];
  for (const { id, params: asked } of filters) {
    if (!ids.includes(id)) continue;
    const { free: without, ...others } = asked;
    if (without) free.push(without);
    Object.assign(params, others);
  }
  if (ids.includes("vegan") && ids.includes("vegetarian")) params.diet = "vegan";
  if (free.length > 0) params.free = free.join(",");
  return params;
}
