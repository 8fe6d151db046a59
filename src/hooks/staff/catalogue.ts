import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { serially } from "@/data/serially";
import { library } from "@/data/server/endpoints/library";
import { superadmin } from "@/data/server/endpoints/superadmin";
import { queryKeys } from "@/data/server/query-keys";
import type { Recipe, RecipeList, Supplement } from "@/domain/nutrition/records";
import { supplementListFrom } from "@/domain/nutrition/supplements";
import type { Listed } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import { asArray, listNamed, localizedName, unwrap } from "@/domain/replies";
import type { SaFoodPayload } from "@/domain/staff/console-foods";
import type { Exercise } from "@/domain/training/records";
import { inList } from "@/sync/cache/in-reply";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { isWhatWasSent } from "../core/what-was-sent";
import { byId, type WithId } from "../core/with-id";
import { useWrite, type WriteOptions } from "../core/write";
import { useInfiniteExercises } from "../training/exercises";
import { type LongListOptions, useLongList } from "./long-list";
import { useStaffWrite } from "./staff-write";

// The shared foods, recipes, supplements and exercises, for those who maintain them.

const FIGURES = queryKeys.saStats;
const FOODS = queryKeys.libraryFoodsAll;
const RECIPES = queryKeys.libraryRecipesAll;
const SUPPLEMENTS = queryKeys.librarySupplementsAll;
const EXERCISES = queryKeys.libraryExercisesAll;

export const useSaFoods = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.foods(params), () => library.foods(params), options);

/** With all its values; a list may hold fewer. */
export const useSaFood = (id?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.food(id), () => library.food(id ?? ""), {
    needs: [id],
    refetchOnMount: "always",
    ...options,
  });

/** Idempotent: after a lost response the food is found by its name. */
export const useCreateSaFood = (options?: WriteOptions<SaFoodPayload>) =>
  useStaffWrite(
    {
      write: (food: SaFoodPayload) => library.createFood(food),
      dedupe: {
        list: ({ name }) => {
          const named = { limit: 100, q: name.en };
          return { queryKey: queryKeys.foods(named), read: () => library.foods(named) };
        },
        same: isWhatWasSent,
      },
      refresh: [FOODS, FIGURES],
    },
    options,
  );

export const useUpdateSaFood = (options?: WriteOptions<WithId>) =>
  useStaffWrite({ write: byId(library.updateFood), refresh: [FOODS] }, options);

export const useDeleteSaFood = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => library.deleteFood(id), refresh: [FOODS, FIGURES] }, options);

export const useSetSaFoodStatus = (options?: WriteOptions<WithId>) =>
  useStaffWrite({ write: byId(library.approveFood), refresh: [FOODS, FIGURES] }, options);

export const useFlagFoodForReview = (options?: WriteOptions<{ id: string; flagReason: string }>) =>
  useStaffWrite(
    {
      write: ({ id, flagReason }) => library.flagFoodForReview(id, { flagReason }),
      refresh: [FOODS, ["superadmin", "ai-context", "flagged-foods"]],
    },
    options,
  );

/** Requests a food's missing values and names. Nothing is stored. */
export const useEnrichFood = (options?: WriteOptions<{ id: string }>) =>
  useWrite(
    {
      write: async ({ id }) => unwrap(await superadmin.enrichFood({ id }))?.food ?? null,
    },
    options,
  );

/** All recipes, or only those pending review. */
export const useSaRecipes = (isPendingOnly: boolean, options?: LongListOptions) =>
  useLongList<Recipe>(
    {
      queryKey: [...RECIPES, isPendingOnly ? "pending" : "all"],
      read: async (params) => {
        const reply = await library.recipes({ ...params, ...(isPendingOnly && { pending: "1" }) });
        // The total is in `data` or beside it.
        const total = unwrap(reply)?.total ?? (reply && "total" in reply ? reply.total : null);
        return { data: listNamed(reply, "recipes"), total };
      },
    },
    options,
  );

/** With everything that belongs to its ingredients and steps; a list may hold less. */
export const useSaRecipe = (id?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.recipe(id), () => library.recipe(id ?? ""), {
    needs: [id],
    refetchOnMount: "always",
    ...options,
  });

/** Idempotent: after a lost response the recipe is found by its title. */
export const useCreateSaRecipe = (options?: WriteOptions<Recipe>) =>
  useStaffWrite(
    {
      write: (recipe: Recipe) => library.createRecipe(recipe),
      dedupe: {
        list: ({ title }) => {
          const titled = { limit: 100, q: title };
          return {
            queryKey: queryKeys.recipes(titled),
            read: () => library.recipes(titled),
            records: (reply: Reply<RecipeList>) => listNamed(reply, "recipes"),
          };
        },
        same: isWhatWasSent,
      },
      refresh: [RECIPES, FIGURES],
    },
    options,
  );

export const useUpdateSaRecipe = (options?: WriteOptions<WithId>) =>
  useStaffWrite({ write: byId(library.updateRecipe), refresh: [RECIPES] }, options);

export const useDeleteSaRecipe = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => library.deleteRecipe(id), refresh: [RECIPES, FIGURES] }, options);

/** Sends only the status, and no other field. */
export const useSetSaRecipeStatus = (options?: WriteOptions<{ id: string; status: string }>) =>
  useStaffWrite(
    { write: ({ id, status }) => library.approveRecipe(id, { status }), refresh: [RECIPES, FIGURES] },
    options,
  );

export const useSaSupplements = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.supplements(params), () => library.supplements(params), options);

/** Every supplement, page by page; the last one first. */
async function allSupplements(
  params?: object,
): Promise<{ data: { supplements: Supplement[]; total: number } }> {
  const supplements: Supplement[] = [];
  for (;;) {
    const reply = await library.supplements({
      ...params,
      take: 100,
      skip: supplements.length,
    });
    const { supplements: listed, total } = unwrap(reply) ?? {};
    const page = asArray(listed);
    supplements.push(...page);
    const known = total ?? supplements.length;
    if (page.length === 0 || supplements.length >= known)
      return { data: { supplements: supplements.reverse(), total: known } };
  }
}

export const useAllSaSupplements = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.supplements({ ...params, allPages: true }), () => allSupplements(params), options);

export const useCreateSaSupplement = (options?: WriteOptions<object>) =>
  useStaffWrite(
    {
      write: (supplement: object) => library.createSupplement(supplement),
      dedupe: {
        list: () => ({
          queryKey: queryKeys.supplements({ allPages: true }),
          read: () => allSupplements(),
          records: supplementListFrom,
        }),
        same: isWhatWasSent,
      },
      refresh: [SUPPLEMENTS],
    },
    options,
  );

const OWN_SUPPLEMENTS = { scope: "mine", take: 100 };

/**
 * For coaches, who have supplements of their own besides the catalogue. Idempotent: a lost response causes no
 * duplicate.
 */
export const useCreateOwnSupplement = (options?: WriteOptions<Supplement>) =>
  useStaffWrite(
    {
      write: (supplement: Supplement) => library.createSupplement(supplement),
      dedupe: {
        list: () => ({
          queryKey: queryKeys.supplements(OWN_SUPPLEMENTS),
          read: () => library.supplements(OWN_SUPPLEMENTS),
          records: supplementListFrom,
        }),
        same: ({ name }: Supplement, sent) => localizedName(name) === localizedName(sent.name),
      },
      refresh: [SUPPLEMENTS],
    },
    options,
  );

interface OwnSupplementChange {
  /** The supplement as fetched last. */
  read: Supplement & { id: string };
  /** Builds the request from the latest version of the supplement. */
  change: (latest: Supplement) => Supplement;
}

/** The request replaces all names of the supplement, so the untouched ones are fetched just before. */
export const useUpdateOwnSupplement = (options?: WriteOptions<OwnSupplementChange>) =>
  useStaffWrite(
    {
      write: ({ read, change }: OwnSupplementChange) =>
        serially(`supplement ${read.id}`, async () => {
          const own = supplementListFrom(await library.supplements(OWN_SUPPLEMENTS));
          return library.updateSupplement(read.id, change(own.find(({ id }) => id === read.id) ?? read));
        }),
      settled: [SUPPLEMENTS],
    },
    options,
  );

export const useUpdateSaSupplement = (options?: WriteOptions<WithId>) =>
  useStaffWrite({ write: byId(library.updateSupplement), settled: [SUPPLEMENTS] }, options);

export const useDeleteSaSupplement = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => library.deleteSupplement(id), refresh: [SUPPLEMENTS] }, options);

const EXERCISES_A_PAGE = { limit: 200 };

/** The whole library. The first page shows at once, the others are fetched in the background. */
export function useSaExercises() {
  const exercises = useInfiniteExercises(EXERCISES_A_PAGE);
  const { hasNextPage, isFetching, isFetchNextPageError, fetchNextPage } = exercises;
  const isIncomplete = hasNextPage && !isFetching && !isFetchNextPageError;
  useEffect(() => {
    if (isIncomplete) void fetchNextPage();
  }, [isIncomplete, fetchNextPage]);
  return exercises;
}

/** Updates the cached pages. They are refetched one after the other, and saving doesn't wait for that. */
function showInExercises(
  client: QueryClient,
  change: (page: Exercise[], isLast: boolean) => Exercise[],
  more = 0,
): void {
  const key = queryKeys.exercises({ ...EXERCISES_A_PAGE, infinite: true });
  changesOn(client).write((cache) =>
    cache.update<InfiniteData<Listed<Exercise>>>(
      key,
      (read) =>
        read && {
          ...read,
          pages: read.pages.map((page, at) => ({
            ...inList((rows: Exercise[]) => change(rows, at === read.pages.length - 1))(page),
            total: page.total && page.total + more,
          })),
        },
    ),
  );
}

/** Idempotent: after a lost response the exercise is searched by its name, since the library is long. */
export const useCreateSaExercise = (options?: WriteOptions<{ name: { en: string } }>) =>
  useWrite(
    {
      write: (exercise: { name: { en: string } }) => library.createExercise(exercise),
      dedupe: {
        list: ({ name }) => {
          const named = { q: name.en, limit: 100 };
          return { queryKey: queryKeys.exercisesSearch(named), read: () => library.searchExercises(named) };
        },
        same: isWhatWasSent,
      },
      done: (client, answer) => {
        const made = unwrap(answer);
        if (made) showInExercises(client, (page, isLast) => (isLast ? [...page, made] : page), 1);
      },
      refresh: [EXERCISES, FIGURES],
    },
    options,
  );

export const useUpdateSaExercise = (options?: WriteOptions<WithId>) =>
  useWrite(
    {
      write: byId(library.updateExercise),
      done: (client, _answer, changed) =>
        showInExercises(client, (page) =>
          page.map((one) => (one.id === changed.id ? { ...one, ...changed } : one)),
        ),
      refresh: [EXERCISES],
    },
    options,
  );

export const useDeleteSaExercise = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => library.deleteExercise(id),
      done: (client, _answer, id) =>
        showInExercises(client, (page) => page.filter((one) => one.id !== id), -1),
      refresh: [EXERCISES, FIGURES],
    },
    options,
  );
