import { useEffect, useEffectEvent, useReducer, useState } from "react";
import { failureStatus } from "@/data/device/failure-kinds";
import {
  type CachedFood,
  forgetFood,
  getCachedFoods,
  getFavoriteFoods,
  getFoodPickCounts,
  getFoodsByIds,
  getRecentFoods,
  lacksRecentFoods,
  rememberRecentFood,
  toggleFavoriteFood,
} from "@/data/device/food-cache";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { library } from "@/data/server/endpoints/library";
import type { Food } from "@/domain/nutrition/records";

interface DeviceFoods {
  recentFoods: readonly CachedFood[];
  /** Foods logged on other devices aren't among the recent foods yet. */
  lacksRecent: boolean;
  favoriteFoods: readonly CachedFood[];
  /** All foods stored on the device, the latest first. */
  keptFoods: readonly CachedFood[];
  /** How often they have been read since mounting. */
  readCount: number;
}

const NONE: DeviceFoods = {
  recentFoods: [],
  lacksRecent: false,
  favoriteFoods: [],
  keptFoods: [],
  readCount: 0,
};

async function readDeviceFoods(): Promise<Omit<DeviceFoods, "readCount">> {
  const [recentFoods, lacksRecent, favoriteFoods, keptFoods] = await Promise.all([
    getRecentFoods(),
    lacksRecentFoods(),
    getFavoriteFoods(),
    getCachedFoods({ limit: Number.POSITIVE_INFINITY }),
  ]);
  return { recentFoods, lacksRecent, favoriteFoods, keptFoods };
}

/**
 * Reports picked foods and changed favourites to the server, for the lists that it offers: fire and forget. Not in
 * device-only mode, since the server would learn of every meal.
 */
function tellInterest({ id = "" }: Food, interactionType: "selected" | "favorited"): void {
  if (!isLocalStorageMode()) library.foodInteraction(id, { interactionType }).catch(() => undefined);
}

/** Puts a picked food first among the recent ones. */
export async function rememberPickedFood(food: Food): Promise<void> {
  if (!food.id) return;
  // A full storage mustn't keep a meal from being logged.
  await rememberRecentFood(food).catch(() => undefined);
  tellInterest(food, "selected");
}

/** The foods on this device, read again whenever a list of them opens. */
export function useDeviceFoods(enabled: boolean) {
  const [foods, setFoods] = useState(NONE);
  const [asked, readAgain] = useReducer((count: number) => count + 1, 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever changes the lists from elsewhere asks for them anew
  useEffect(() => {
    if (!enabled) return;
    let isWanted = true;
    readDeviceFoods()
      .catch(() => NONE)
      .then((read) => {
        if (isWanted) setFoods(({ readCount }) => ({ ...read, readCount: readCount + 1 }));
      });
    return () => {
      isWanted = false;
    };
  }, [enabled, asked]);

  return {
    ...foods,
    readAgain,
    rememberPick: async (food: Food) => {
      await rememberPickedFood(food);
      const recentFoods = await getRecentFoods().catch(() => null);
      if (recentFoods) setFoods((old) => ({ ...old, recentFoods }));
    },
    /** Returns whether the food is a favourite now. */
    toggleFavorite: async (food: Food): Promise<boolean> => {
      if (!food.id) return false;
      try {
        const { isFavorite } = await toggleFavoriteFood(food);
        const favoriteFoods = await getFavoriteFoods();
        setFoods((old) => ({ ...old, favoriteFoods }));
        tellInterest(food, "favorited");
        return isFavorite;
      } catch {
        return false;
      }
    },
  };
}

const ASKED_AT_ONCE = 5;
const askedFor = new Set<string>();

/**
 * Removes foods from the device that were deleted from the library, often for a wrong figure. `foods` are those that
 * only the device finds. The library's search may just work differently, so each one is requested by its id.
 */
export function useForgetDeletedFoods(foods: readonly Food[], readAgain: () => void): void {
  const ids = foods
    .slice(0, ASKED_AT_ONCE)
    .flatMap(({ id }) => id ?? [])
    .join();
  const tell = useEffectEvent(readAgain);
  useEffect(() => {
    for (const id of ids.split(",").filter((one) => one && !askedFor.has(one))) {
      askedFor.add(id);
      library.food(id).catch(async (error) => {
        if (failureStatus(error) !== 404) return askedFor.delete(id);
        await forgetFood(id).then(tell, () => undefined);
      });
    }
  }, [ids]);
}

/** A food from this device's cache: undefined until it has been read, and if there is none. */
export function useCachedFood(id: string | null | undefined): Food | undefined {
  const [kept, setKept] = useState<CachedFood>();
  useEffect(() => {
    if (!id) return;
    let isWanted = true;
    getFoodsByIds([id]).then(
      ([food]) => isWanted && setKept(food),
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [id]);
  return kept?.id === id ? kept : undefined;
}

/** How often each food was picked on this device; read once `enabled`. */
export function useFoodPickCounts(recentFoods: readonly Food[], enabled: boolean) {
  const [counts, setCounts] = useState<Readonly<Record<string, number>>>({});
  // biome-ignore lint/correctness/useExhaustiveDependencies: each pick changes the counts, and the recent foods with them
  useEffect(() => {
    if (!enabled) return;
    let isWanted = true;
    getFoodPickCounts()
      .then((read) => {
        if (isWanted) setCounts(read);
      })
      .catch(() => undefined);
    return () => {
      isWanted = false;
    };
  }, [enabled, recentFoods]);
  return counts;
}
