import { useEffect, useState } from "react";
import { getFavoriteFoods, getRecentFoods, rememberRecentFood } from "@/data/device/food-cache";
import { mergeFoodLists } from "@/domain/nutrition/food-lists";
import { foodsLoggedLast } from "@/domain/nutrition/logged-foods";
import type { DailyLog, Food } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { useDailyHistory } from "../day/daily-logs";

const DAYS_LOOKED_AT = 21;

/** A phone that has no recent foods yet takes them from what was logged elsewhere. */
async function readRecentFoods(days: readonly DailyLog[]): Promise<Food[]> {
  const recent = await getRecentFoods();
  const logged = recent.length === 0 ? foodsLoggedLast(days) : [];
  if (logged.length === 0) return recent;
  // Each goes on top of those before it.
  for (const food of logged.reverse()) await rememberRecentFood(food).catch(() => undefined);
  return getRecentFoods();
}

/** The favourite foods, then the recent ones. */
export function useRecentFoods() {
  const history = useDailyHistory({ days: DAYS_LOOKED_AT });
  const [read, setRead] = useState<{ foods: readonly Food[]; isLoading: boolean }>({
    foods: [],
    isLoading: true,
  });
  const { data } = history;
  useEffect(() => {
    let isWanted = true;
    const finish = (foods?: readonly Food[]) => {
      if (isWanted) setRead((old) => ({ foods: foods ?? old.foods, isLoading: false }));
    };
    Promise.all([getFavoriteFoods(), readRecentFoods(asArray(data))]).then(
      ([favorites, recent]) => finish(mergeFoodLists<Food>(favorites, recent)),
      () => finish(),
    );
    return () => {
      isWanted = false;
    };
  }, [data]);
  return { ...read, isLoading: read.isLoading || (history.isPending && read.foods.length === 0) };
}
