import { library } from "@/data/server/endpoints/library";
import { queryKeys } from "@/data/server/query-keys";
import type { Food, Recipe, Supplement } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import { type ReadOptions, useRead } from "../core/read";
import { byId, type WithId } from "../core/with-id";
import { useWrite, type WriteOptions } from "../core/write";

// The shared foods, recipes and supplements as clients read them. Those who look after them have hooks of their own.

const RECIPES = [queryKeys.libraryRecipesAll];
const DISCOVER_FRESH_MS = 600_000;

/** Foods by a search. One that nobody waits for any more is broken off. */
export const useFoods = (params?: object | null, options?: ReadOptions<Reply<Food[]>>) =>
  useRead<Reply<Food[]>>(queryKeys.foods(params), ({ signal }) => library.foods(params, { signal }), options);

export const useFoodDiscover = (options?: ReadOptions) =>
  useRead(["foods", "discover"], ({ signal }) => library.foodDiscover({ signal }), {
    staleTime: DISCOVER_FRESH_MS,
    ...options,
  });

export const useRecipes = (params?: object | null, options?: ReadOptions<Reply<Recipe[]>>) =>
  useRead<Reply<Recipe[]>>(queryKeys.recipes(params), () => library.recipes(params), options);

export const useCreateRecipe = (options?: WriteOptions<object>) =>
  useWrite({ write: (recipe: object) => library.createRecipe(recipe), refresh: RECIPES }, options);

export const useUpdateRecipe = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(library.updateRecipe), refresh: RECIPES }, options);

export const useDeleteRecipe = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => library.deleteRecipe(id), refresh: RECIPES }, options);

export const useSupplements = (params?: object | null, options?: ReadOptions<Reply<Supplement[]>>) =>
  useRead<Reply<Supplement[]>>(queryKeys.supplements(params), () => library.supplements(params), options);
