import { useState } from "react";
import { View } from "react-native";
import type { HistorySort } from "@/domain/nutrition/food-lists";
import type { FoodSearch } from "@/hooks/nutrition/food-search";
import { useI18n } from "@/i18n/provider";
import { KEYBOARD_DISMISS_MODE } from "@/platform/keyboard/keyboard";
import { ToggleGroup } from "@/ui/forms/ToggleGroup";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { AddFoodResults } from "./AddFoodResults";
import { type AddFoodTool, AddFoodTools } from "./AddFoodTools";
import { FoodActiveFilterChips } from "./FoodActiveFilterChips";
import { FoodQuickFilters } from "./FoodQuickFilters";
import { FoodSearchField } from "./FoodSearchField";
import type { FoodRowActions } from "./FoodSections";
import { filterPropsOf } from "./food-filter-props";
import { HistorySortControl } from "./HistorySortControl";
import { HistoryTab } from "./HistoryTab";
import { type RecipeActions, RecipesTab } from "./RecipesTab";
import { useAddFoodSources } from "./use-add-food-sources";

export interface AddFoodSheetBodyProps extends FoodRowActions, RecipeActions {
  /** From `useFoodSearch`. */
  foodSearch: FoodSearch;
  /** A new phone is still fetching the recent foods from the server. */
  isHistoryComing?: boolean;
  tools?: readonly AddFoodTool[];
  /** Offered if nothing is found; receives the typed text. */
  onCreateFood?: (name: string) => void;
  onQuickAdd?: () => void;
  /** The search stays at the top while the list below it scrolls. Without it the caller scrolls all. */
  pinsSearchBar?: boolean;
  /** Room below the list, where the search is pinned. */
  scrollBottomPadding?: number;
}

const TABS = [
  { value: "history", icon: "ph-clock-counter-clockwise", labelKey: "mobile.addFood.tabs.history" },
  { value: "recipes", icon: "ph-cooking-pot", labelKey: "mobile.addFood.tabs.myRecipes" },
] as const;

const TOP_FOODS_AT_ONCE = 30;

/** Adds food from the history, the user's recipes, or a search. */
export function AddFoodSheetBody({
  foodSearch,
  isHistoryComing = false,
  tools = [],
  onAddFood,
  onOpenFood,
  onCreateFood,
  onQuickAdd,
  pinsSearchBar = false,
  scrollBottomPadding = 0,
  ...recipeActions
}: AddFoodSheetBodyProps) {
  const { t } = useI18n();
  const [tab, setTab] = useState<(typeof TABS)[number]["value"]>("history");
  const [historySort, setHistorySort] = useState<HistorySort>("recent");
  const [topCount, setTopCount] = useState(TOP_FOODS_AT_ONCE);
  const sources = useAddFoodSources(foodSearch.recentFoods, historySort);
  const filters = filterPropsOf(foodSearch);
  const row = { onAddFood, onOpenFood };

  const header = (
    <View className="gap-12 pb-12">
      <View className="flex-row items-center gap-8">
        <FoodSearchField foodSearch={foodSearch} placeholder={t("mobile.addFood.searchPlaceholder")} />
        <FoodQuickFilters
          {...filters}
          extraSection={<HistorySortControl sort={historySort} onChange={setHistorySort} />}
        />
      </View>
      <FoodActiveFilterChips {...filters} />
    </View>
  );
  const tabs = (
    <>
      <ToggleGroup
        size="small"
        value={tab}
        onChange={setTab}
        options={TABS.map(({ labelKey, ...option }) => ({ ...option, label: t(labelKey) }))}
      />
      <AddFoodTools tools={tools} />
      {tab === "history" ? (
        <HistoryTab
          {...row}
          sources={sources}
          isComing={isHistoryComing || !foodSearch.cacheReady}
          topCount={topCount}
          onMoreTopFoods={() => setTopCount(topCount + TOP_FOODS_AT_ONCE)}
        />
      ) : (
        <RecipesTab {...recipeActions} recipes={sources.recipes} />
      )}
    </>
  );
  const view = (
    <View className="gap-16">
      {foodSearch.isIdle ? (
        tabs
      ) : (
        <AddFoodResults
          {...row}
          foodSearch={foodSearch}
          onCreateFood={onCreateFood}
          onQuickAdd={onQuickAdd}
          loadsOnScroll={pinsSearchBar}
        />
      )}
    </View>
  );

  return pinsSearchBar ? (
    <View className="flex-1">
      {header}
      <SheetScroll
        className="flex-1"
        showsVerticalScrollIndicator={false}
        keyboardDismissMode={KEYBOARD_DISMISS_MODE}
        contentContainerStyle={{ paddingBottom: scrollBottomPadding }}
      >
        {view}
      </SheetScroll>
    </View>
  ) : (
    <View>
      {header}
      {view}
    </View>
  );
}
