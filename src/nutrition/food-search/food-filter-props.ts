import type { FoodSearch } from "@/hooks/nutrition/food-search";

/** The filters of a food search, as their button and their chips take them. */
export interface FoodFilterProps {
  /** The quick filters that are on. */
  activeIds: readonly string[];
  onToggle: (id: string) => void;
  /** Turns every filter off. */
  onClear: () => void;
  favoritesOnly: boolean;
  onFavoritesOnlyChange: (on: boolean) => void;
  dietIds: readonly string[];
  onToggleDiet: (id: string) => void;
}

export const filterPropsOf = (search: FoodSearch): FoodFilterProps => ({
  activeIds: search.quickFilterIds,
  onToggle: search.toggleQuickFilter,
  onClear: search.clearFilters,
  favoritesOnly: search.favoritesOnly,
  onFavoritesOnlyChange: search.setFavoritesOnly,
  dietIds: search.dietFilterIds,
  onToggleDiet: search.toggleDietFilter,
});

export const activeFilterCount = ({ activeIds, dietIds, favoritesOnly }: FoodFilterProps): number =>
  activeIds.length + dietIds.length + Number(favoritesOnly);
