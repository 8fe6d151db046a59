import { type InfiniteData, useInfiniteQuery } from "@tanstack/react-query";
import { isRefusal } from "@/data/device/failure-kinds";
import { library } from "@/data/server/endpoints/library";
import { queryKeys } from "@/data/server/query-keys";
import { numberOrZero } from "@/domain/numbers";
import type { Food, FoodPage, Recipe } from "@/domain/nutrition/records";
import { asArray, localizedName, type Reply, unwrap } from "@/domain/replies";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { isWhatWasSent } from "../core/what-was-sent";
import { useWrite, type WriteOptions } from "../core/write";

// The shared foods, recipes and supplements for clients. Those who maintain them use `staff/catalogue.ts`.

const RECIPES = [queryKeys.libraryRecipesAll];
const DISCOVER = ["foods", "discover"];
const FOODS_FRESH_MS = 300_000;
const DISCOVER_FRESH_MS = 600_000;

// Ready for use: no screen needs it yet.
/** Searches foods. The request is aborted once no component needs it. */
export const useFoods = (params?: object | null, options?: ReadOptions) =>
  useRead(queryKeys.foods(params), ({ signal }) => library.foods(params, { signal }), options);

/** The parameters of a food search; a diet adds others. */
interface FoodQuery {
  q?: string;
  category?: readonly string[];
  limit: number;
}

/** The foods of a page, in whichever form the server sends them. */
export const foodsOnPage = (page: FoodPage): Food[] => asArray(page.foods ?? page);

const loadedFoods = (pages: readonly FoodPage[]): number =>
  pages.reduce((count, page) => count + foodsOnPage(page).length, 0);

interface PagedFoodOptions {
  enabled?: boolean;
  /** Returns the previous search's data until the response. */
  keepsFormer?: boolean;
}

/** Searches foods, page by page. The request is aborted once no component needs it. */
export function useInfiniteFoods(query: FoodQuery, { enabled, keepsFormer = false }: PagedFoodOptions = {}) {
  return useInfiniteQuery({
    queryKey: queryKeys.foods({ ...query, infinite: true }),
    queryFn: ({ pageParam: offset, signal }) => library.foods({ ...query, offset }, { signal }),
    initialPageParam: 0,
    getNextPageParam: (last, pages) => {
      const count = foodsOnPage(last).length;
      return count > 0 && (last.hasMore ?? count >= query.limit) ? loadedFoods(pages) : undefined;
    },
    placeholderData: keepsFormer ? (former: InfiniteData<FoodPage, number> | undefined) => former : undefined,
    staleTime: FOODS_FRESH_MS,
    enabled,
  });
}

/** Finds a new food by its name after a lost response. */
function foodsNamed({ name }: Food) {
  const named = { limit: 100, q: localizedName(name, "en") };
  return {
    queryKey: queryKeys.foods(named),
    read: () => library.foods(named),
    records: foodsOnPage,
  };
}

const isSameFood = (food: Food, { name, servingSize, calories, protein, carbs, fat }: Food): boolean =>
  isWhatWasSent(food, { name, servingSize, calories, protein, carbs, fat });

/** Creates a food of one's own, and invalidates the lists and searches that may contain it. */
export const useCreateFood = (options?: WriteOptions<Food>) =>
  useWrite(
    {
      write: async (food: Food) => unwrap(await library.createFood(food)),
      dedupe: { list: foodsNamed, same: isSameFood },
      refresh: [queryKeys.libraryFoodsAll, DISCOVER],
    },
    options,
  );

export const useReportFood = (options?: WriteOptions<{ id: string; reason: string }>) =>
  useWrite({ write: ({ id, reason }) => library.reportFood(id, { reason }) }, options);

export const useFoodDiscover = (options?: ReadOptions) =>
  useRead(DISCOVER, ({ signal }) => library.foodDiscover({ signal }), {
    staleTime: DISCOVER_FRESH_MS,
    ...options,
  });

export const useRecipes = (params?: object | null, options?: ReadOptions) =>
  useRead(queryKeys.recipes(params), () => library.recipes(params), options);

/** Finds a new recipe of one's own by its title after a lost response. */
function ownRecipes({ title }: Recipe) {
  const params = { scope: "coach", q: title };
  return {
    queryKey: queryKeys.recipes(params),
    read: () => library.recipes(params),
    records: (reply: Reply<{ recipes?: Recipe[] }>) => asArray(unwrap(reply)?.recipes),
  };
}

const isSameRecipe = (recipe: Recipe, sent: Recipe): boolean =>
  recipe.title === sent.title &&
  numberOrZero(recipe.calories) === numberOrZero(sent.calories) &&
  asArray(recipe.ingredients).length === asArray(sent.ingredients).length;

export const useCreateRecipe = (options?: WriteOptions<Recipe>) =>
  useWrite(
    {
      write: (recipe: Recipe) => library.createRecipe(recipe),
      dedupe: { list: ownRecipes, same: isSameRecipe },
      refresh: RECIPES,
      awaitsRefetch: true,
    },
    options,
  );

interface RecipeEdit {
  /** The recipe from the list, maybe stale. */
  listed: Recipe;
  edit: (stored: Recipe) => Recipe;
}

/** The request replaces the whole recipe, so it is fetched just before. */
export const useUpdateRecipe = (options?: WriteOptions<RecipeEdit>) =>
  useWrite(
    {
      write: async ({ listed, edit }: RecipeEdit) => {
        const id = listed.id ?? "";
        // If the server refuses to return a single recipe, the list's is used.
        const stored = await library.recipe(id).catch((error) => {
          if (!isRefusal(error)) throw error;
          return null;
        });
        return library.updateRecipe(id, edit(unwrap(stored) ?? listed));
      },
      refresh: RECIPES,
      awaitsRefetch: true,
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const useDeleteRecipe = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => library.deleteRecipe(id), refresh: RECIPES }, options);

export const useSupplements = (params?: object | null, options?: ReadOptions) =>
  useRead(queryKeys.supplements(params), () => library.supplements(params), options);
