import { useEffect, useEffectEvent, useRef, useState } from "react";
import { fillRecentFoods, getFavoriteFoods, getRecentFoods } from "@/data/device/food-cache";
import type { DailyLog } from "@/domain/day/records";
import { mergeFoodLists } from "@/domain/nutrition/food-lists";
import { foodsLoggedLast } from "@/domain/nutrition/logged-foods";
import type { Food } from "@/domain/nutrition/records";
import { asArray, type Reply } from "@/domain/replies";
import { useDailyHistory } from "../day/daily-logs";
import type { FoodSearch } from "./food-search";

const DAYS = { days: 21 };

/** Fills the recent foods of a new phone from those logged elsewhere. Resolves with whether it did. */
const fillFrom = (days: Reply<DailyLog[]>) => fillRecentFoods(foodsLoggedLast(asArray(days)));

/**
 * Fills the recent foods of a new phone from the log history. Returns whether the list has to wait for that: not if it
 * has recent foods, or if fetching them has failed before. Foods that arrive later join the list the next time, so that
 * its rows don't move under the finger.
 */
export function useFirstRecentFoods({
  lacksRecent,
  recentFoods,
  readDeviceAgain,
}: Pick<FoodSearch, "lacksRecent" | "recentFoods" | "readDeviceAgain">): boolean {
  const { data, isLoading, failureCount, errorUpdateCount } = useDailyHistory(DAYS, { enabled: lacksRecent });
  const [isOver, setIsOver] = useState(false);
  const isAwaited =
    lacksRecent &&
    recentFoods.length === 0 &&
    !isOver &&
    // Fetched foods show only after they have been stored and read back.
    (data !== undefined || (isLoading && failureCount + errorUpdateCount === 0));
  const isListShown = useRef(false);
  const tell = useEffectEvent(readDeviceAgain);
  useEffect(() => {
    if (!lacksRecent) return;
    const isLate = isListShown.current || !isAwaited;
    isListShown.current = !isAwaited;
    if (data === undefined) return;
    const end = () => setIsOver(true);
    fillFrom(data).then((isFilled) => (isFilled && !isLate ? tell() : end()), end);
  }, [lacksRecent, isAwaited, data]);
  return isAwaited;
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
