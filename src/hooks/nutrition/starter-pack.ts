import { useEffect, useState } from "react";
import { type CachedFood, getStarterPackFoods, refreshStarterPack } from "@/data/device/food-cache";
import { library } from "@/data/server/endpoints/library";

const NONE: readonly CachedFood[] = [];

/**
 * The common foods stored on the device, read again whenever `readCount` changes. Newer ones are fetched once a
 * day.
 */
export function useStarterPack(enabled = true, readCount = 0): readonly CachedFood[] {
  const [foods, setFoods] = useState(NONE);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was deleted from the library leaves this list, too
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
  }, [enabled, readCount]);
  return foods;
}
