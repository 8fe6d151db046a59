import { useEffect, useEffectEvent, useState } from "react";
import { fillRecentFoods, getFavoriteFoods, getRecentFoods } from "@/data/device/food-cache";
import type { DailyLog } from "@/domain/day/records";
import { mergeFoodLists } from "@/domain/nutrition/food-lists";
import { foodsLoggedLast } from "@/domain/nutrition/logged-foods";
import type { Food } from "@/domain/nutrition/records";
import { asArray, type Reply } from "@/domain/replies";
import { useDailyHistory } from "../day/daily-logs";

const DAYS = { days: 21 };

/** A new phone takes the recent foods from what was logged elsewhere. Answers whether it did. */
const fillFrom = (days: Reply<DailyLog[]>) => fillRecentFoods(foodsLoggedLast(asArray(days)));

/** Somebody with a new phone finds there what they usually eat. Answers whether that is still on its way. */
export function useFirstRecentFoods(isNeeded: boolean, onFilled: () => void): boolean {
  const { data, isLoading, failureCount } = useDailyHistory(DAYS, { enabled: isNeeded });
  const tell = useEffectEvent(onFilled);
  useEffect(() => {
    if (!isNeeded || !data) return;
    fillFrom(data).then(
      (isFilled) => isFilled && tell(),
      () => undefined,
    );
  }, [isNeeded, data]);
  return isNeeded && isLoading && failureCount === 0;
}

/** The favourite foods, then the recent ones. */
export function useRecentFoods() {
  const history = useDailyHistory(DAYS);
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
    Promise.all([getFavoriteFoods(), fillFrom(data).then(getRecentFoods, getRecentFoods)]).then(
      ([favorites, recent]) => finish(mergeFoodLists<Food>(favorites, recent)),
      () => finish(),
    );
    return () => {
      isWanted = false;
    };
  }, [data]);
  return { ...read, isLoading: read.isLoading || (history.isPending && read.foods.length === 0) };
}
