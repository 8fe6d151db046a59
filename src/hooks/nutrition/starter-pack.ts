import { useEffect, useState } from "react";
import { type CachedFood, getStarterPackFoods, refreshStarterPack } from "@/data/device/food-cache";
import { library } from "@/data/server/endpoints/library";

const NONE: readonly CachedFood[] = [];

/** The common foods that the device keeps. The server is asked for newer ones once a day. */
export function useStarterPack(enabled = true): readonly CachedFood[] {
  const [foods, setFoods] = useState(NONE);
  useEffect(() => {
    if (!enabled) return;
    let isWanted = true;
    const show = async () => {
      const kept = await getStarterPackFoods();
      if (isWanted) setFoods(kept);
    };
    const showNewest = async () => {
      await show();
      await refreshStarterPack(() => library.foodStarterPack());
      await show();
    };
    // Without it the other lists are still there.
    showNewest().catch(() => undefined);
    return () => {
      isWanted = false;
    };
  }, [enabled]);
  return foods;
}
