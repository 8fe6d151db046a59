import { useState } from "react";
import type { FoodFilters } from "@/domain/nutrition/food-filters";

const toggled = (id: string) => (ids: readonly string[]) =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];

/** The selected filters of a list of foods. */
export function useFoodFilterChoice(initial?: FoodFilters) {
  const [quickFilterIds, setQuickFilterIds] = useState(initial?.quickFilterIds ?? []);
  const [dietFilterIds, setDietFilterIds] = useState(initial?.dietFilterIds ?? []);
  const [favoritesOnly, setFavoritesOnly] = useState(initial?.favoritesOnly ?? false);
  return {
    quickFilterIds,
    toggleQuickFilter: (id: string) => setQuickFilterIds(toggled(id)),
    dietFilterIds,
    toggleDietFilter: (id: string) => setDietFilterIds(toggled(id)),
    favoritesOnly,
    setFavoritesOnly,
    activeFilterCount: quickFilterIds.length + dietFilterIds.length + Number(favoritesOnly),
    clearFilters: () => {
      setQuickFilterIds([]);
      setDietFilterIds([]);
      setFavoritesOnly(false);
    },
  };
}
