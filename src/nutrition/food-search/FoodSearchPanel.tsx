import type { ReactNode } from "react";
import { View } from "react-native";
import type { Food } from "@/domain/nutrition/records";
import type { FoodSearch } from "@/hooks/nutrition/food-search";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { FoodActiveFilterChips } from "./FoodActiveFilterChips";
import { FoodDiscoverSections } from "./FoodDiscoverSections";
import { FoodQuickFilters } from "./FoodQuickFilters";
import { FoodSearchField } from "./FoodSearchField";
import { FoodSearchResults } from "./FoodSearchResults";
import { filterPropsOf } from "./food-filter-props";

export interface FoodSearchPanelProps {
  foodSearch: FoodSearch;
  onSelect: (food: Food) => void;
  /** Offered with the typed text where nothing is found. */
  onCreateFood?: (query: string) => void;
  addLabelKey?: TextKey;
  placeholderKey?: TextKey;
  autoFocus?: boolean;
  resultsClassName?: string;
  /** Shown after the filter button. */
  searchTrailing?: ReactNode;
  belowSearch?: ReactNode;
  resultsHeaderTrailing?: ReactNode;
}

/** A search in which one food is picked. Its state is the caller's, from `useFoodSearch`. */
export function FoodSearchPanel({
  foodSearch,
  onSelect,
  onCreateFood,
  addLabelKey,
  placeholderKey = "foodSearch.placeholder",
  autoFocus = false,
  resultsClassName,
  searchTrailing,
  belowSearch,
  resultsHeaderTrailing,
}: FoodSearchPanelProps) {
  const { t } = useI18n();
  const filters = filterPropsOf(foodSearch);
  return (
    <View className="gap-12">
      <View className="flex-row items-center gap-8">
        <FoodSearchField foodSearch={foodSearch} placeholder={t(placeholderKey)} autoFocus={autoFocus} />
        <FoodQuickFilters {...filters} />
        {searchTrailing}
      </View>
      <FoodActiveFilterChips {...filters} />
      {belowSearch}
      {foodSearch.isIdle ? (
        <FoodDiscoverSections
          favoriteFoods={foodSearch.favoriteFoods}
          recentFoods={foodSearch.recentFoods}
          onSelect={onSelect}
          addLabelKey={addLabelKey}
          headerTrailing={resultsHeaderTrailing}
        />
      ) : (
        <FoodSearchResults
          foods={foodSearch.foods}
          section={foodSearch.section}
          isSearching={foodSearch.isSearching}
          isFetching={foodSearch.isFetching}
          showTypeMore={foodSearch.showTypeMore}
          correctedQuery={foodSearch.correctedQuery}
          hasMore={foodSearch.hasMore}
          isLoadingMore={foodSearch.isLoadingMore}
          onLoadMore={foodSearch.loadMore}
          failed={foodSearch.failed}
          onRetry={foodSearch.retry}
          onSelect={onSelect}
          onCreateFood={onCreateFood && (() => onCreateFood(foodSearch.searchText))}
          addLabelKey={addLabelKey}
          searchQuery={foodSearch.searchText}
          headerTrailing={resultsHeaderTrailing}
          className={resultsClassName}
        />
      )}
    </View>
  );
}
