import { useState } from "react";

const toggled = (id: string) => (ids: readonly string[]) =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];

/** The selected filters of a list of foods. */
export function useFoodFilterChoice() {
  const [quickFilterIds, setQuickFilterIds] = useState<readonly string[]>([]);
  const [dietFilterIds, setDietFilterIds] = useState<readonly string[]>([]);
  const [favoritesOnly, setFavoritesOnly] = useState(false);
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
