import { useState } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { multiplyMacros } from "@/domain/nutrition/food-amounts";
import type { FoodFilters } from "@/domain/nutrition/food-filters";
import { servingInGrams } from "@/domain/nutrition/logged-serving";
import { recipeServingGrams } from "@/domain/nutrition/recipe-ingredients";
import type { Food, Recipe } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { type FoodRoute, pushLogSheet } from "@/frame/log-sheet-routes";
import { useFoodSearch } from "@/hooks/nutrition/food-search";
import { useFirstRecentFoods } from "@/hooks/nutrition/recent-foods";
import { useStableCallback } from "@/hooks/stable-callback";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { useDisclosure } from "@/ui/use-disclosure";
import { AddFoodSheetBody } from "../food-search/AddFoodSheetBody";
import type { AddFoodTool } from "../food-search/AddFoodTools";
import { CoachRecipeEditorModal } from "../recipes/CoachRecipeEditorModal";
import { BarcodeScannerScreen } from "../scanner/BarcodeScannerScreen";
import type { FoodStepProps } from "./food-step";
import { useFoodLogFlow } from "./use-food-log-flow";
import { useGoalCelebration } from "./use-goal-celebration";

export interface FoodFinderProps extends FoodStepProps {
  initialQuery?: string;
  initialFilters?: FoodFilters;
  /** Opens a food in place of the search; `query` and `filters` are what was searched until then. */
  onSelectFood: (food: Food, query: string, filters?: FoodFilters) => void;
  /** Called before another step opens over the search. */
  onLeave?: (query: string, filters: FoodFilters) => void;
  canUseAiFoodLog?: boolean;
}

const FOODS_AT_ONCE = 40;

/** The food search, with the other ways to log food. A plus adds one serving at once. */
export function FoodFinder({
  slot,
  initialQuery = "",
  initialFilters,
  onSelectFood,
  onLeave,
  canUseAiFoodLog = true,
}: FoodFinderProps) {
  const { t, locale } = useI18n();
  const { bottom } = useSafeAreaInsets();
  const foodSearch = useFoodSearch({
    browseLimit: FOODS_AT_ONCE,
    searchLimit: FOODS_AT_ONCE,
    initialQuery: initialQuery.trim() && initialQuery,
    initialFilters,
  });
  const { query, quickFilterIds, dietFilterIds, favoritesOnly } = foodSearch;
  const filters = { quickFilterIds, dietFilterIds, favoritesOnly };
  const isHistoryComing = useFirstRecentFoods(foodSearch);
  const { defaultSlot, logFood, logQuickMacros } = useFoodLogFlow({ slot });
  const celebrate = useGoalCelebration();
  const [isScanning, setIsScanning] = useState(false);
  const { opened: recipe, open: editRecipe, close: closeRecipe } = useDisclosure<Recipe>();

  const addFood = useStableCallback((food: Food) =>
    logFood({
      food,
      ...servingInGrams(food),
      mealTiming: defaultSlot,
      rememberPick: foodSearch.rememberPick,
      allowUndo: true,
      celebrate,
    }),
  );
  const openFood = useStableCallback((food: Food) => onSelectFood(food, query, filters));
  const addRecipe = (added: Recipe) =>
    logQuickMacros({
      name: localizedName(added.title, locale),
      ...multiplyMacros(added, 1),
      weight: recipeServingGrams(added),
      mealTiming: defaultSlot,
    });

  const push = (step: FoodRoute) => {
    onLeave?.(query, filters);
    pushLogSheet({ ...step, slot: defaultSlot });
  };
  const quickAdd = () => push({ k: "log.quick" });
  const tools: AddFoodTool[] = [
    {
      id: "barcode",
      icon: "ph-barcode",
      label: t("mobile.foodLog.tools.barcode"),
      onPress: () => setIsScanning(true),
    },
    ...(canUseAiFoodLog
      ? ([
          {
            id: "voice",
            icon: "ph-microphone",
            label: t("mobile.foodLog.tools.voice"),
            onPress: () => push({ k: "log.ai", mode: "voice", listen: true }),
          },
          {
            id: "scan",
            icon: "ph-camera",
            label: t("mobile.addFood.tools.mealScan"),
            onPress: () => push({ k: "log.ai", capture: true }),
          },
        ] as const)
      : []),
    { id: "quick", icon: "ph-lightning", label: t("mobile.foodLog.tools.quick"), onPress: quickAdd },
  ];

  return (
    <>
      <AddFoodSheetBody
        foodSearch={foodSearch}
        isHistoryComing={isHistoryComing}
        tools={tools}
        pinsSearchBar
        scrollBottomPadding={bottom + 16}
        onAddFood={addFood}
        onAddRecipe={addRecipe}
        onOpenFood={openFood}
        onCreateFood={(initialName) => push({ k: "log.create", initialName })}
        onQuickAdd={quickAdd}
        onCreateRecipe={() => editRecipe({})}
        onOpenRecipe={editRecipe}
      />
      <CoachRecipeEditorModal open={recipe !== null} recipe={recipe} onClose={closeRecipe} />
      <BarcodeScannerScreen
        open={isScanning}
        onClose={() => setIsScanning(false)}
        onFound={(food, { source }) => {
          setIsScanning(false);
          if (source === "openfoodfacts") toast.success(t("mobile.barcodeScanner.addedFromDatabase"));
          openFood(food);
        }}
        onAddManually={(barcode) => {
          setIsScanning(false);
          push({ k: "log.create", barcode });
        }}
      />
    </>
  );
}
