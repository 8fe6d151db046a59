import { useState } from "react";
import type { Food, Recipe } from "@/domain/nutrition/records";
import { useFoodSearch } from "@/hooks/nutrition/food-search";
import { useI18n } from "@/i18n/provider";
import type { SelectOption } from "@/ui/forms/select-option";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { FoodDetailBody, type FoodDetailResult } from "../food-detail/FoodDetailBody";
import { MealPickerTitle } from "../food-log/MealPickerTitle";
import { AddFoodSheetBody } from "../food-search/AddFoodSheetBody";
import { CoachRecipeEditorModal } from "../recipes/CoachRecipeEditorModal";
import { BarcodeScannerScreen } from "../scanner/BarcodeScannerScreen";
import { type AddPickedFoods, amountOf, ingredientsOf, servingOf } from "./picked-food";
import { useAddingToMeal } from "./use-adding-to-meal";

export interface CoachFoodPickerModalProps {
  open: boolean;
  onClose: () => void;
  onAdd: AddPickedFoods;
  /** The meal that the foods go to, among `mealOptions`. */
  mealId?: string | null;
  mealOptions?: readonly SelectOption<string>[];
  onMealChange?: (mealId: string) => void;
}

const FOODS_AT_ONCE = 100;

/** Picks foods for a meal of a plan. Each opening begins with the whole list. */
export function CoachFoodPickerModal(props: CoachFoodPickerModalProps) {
  const { shown, opening } = useRetainedValue(props.open);
  return shown && <FoodPicker key={opening} {...props} />;
}

function FoodPicker({
  open,
  onClose,
  onAdd,
  mealId = null,
  mealOptions = [],
  onMealChange,
}: CoachFoodPickerModalProps) {
  const { t } = useI18n();
  const { opened: food, open: openFood, close: closeFood } = useDisclosure<Food>();
  /** The food being added to the meal. Others can be added meanwhile. */
  const [adding, setAdding] = useState<Food | null>(null);
  const { opened: recipe, open: editRecipe, close: closeRecipe } = useDisclosure<Recipe>();
  const [isScanning, setIsScanning] = useState(false);
  const foodSearch = useFoodSearch({
    enabled: open && !food,
    browseLimit: FOODS_AT_ONCE,
    searchLimit: FOODS_AT_ONCE,
  });
  const mealLabel = mealOptions.find(({ value }) => value === mealId)?.label;
  const addToMeal = useAddingToMeal(onAdd, mealLabel);

  // The food is added without waiting for the pick to be remembered.
  const addServing = (added: Food) => {
    const adding = addToMeal(servingOf(added));
    void foodSearch.rememberPick(added);
    return adding;
  };
  const addRecipe = (added: Recipe) => {
    const foods = ingredientsOf(added);
    if (foods.length === 0) toast.error(t("mobile.addFood.recipeWithoutFoods"));
    return addToMeal(foods);
  };
  const addAmount = async (added: Food, amount: FoodDetailResult) => {
    setAdding(added);
    void foodSearch.rememberPick(added);
    const isAdded = await addToMeal(amountOf(added, amount));
    setAdding((now) => (now === added ? null : now));
    // After a failure the amount stays for a retry.
    if (isAdded) closeFood();
  };

  const title = food ? t("mobile.addFood.detailTitle") : t("coach.nutrition.pickFood");
  const mealTitle =
    !food && mealOptions.length > 0 ? (
      <MealPickerTitle
        value={mealId}
        options={mealOptions}
        onChange={(meal) => onMealChange?.(meal)}
        title={t("mobile.addFood.chooseMeal")}
      />
    ) : undefined;

  return (
    <>
      <Sheet open={open} onClose={onClose} full scrollable={false}>
        <SheetHead
          title={title}
          titleNode={mealTitle}
          onBack={food ? closeFood : undefined}
          onClose={onClose}
        />
        <SheetScroll
          // Remounted, so that a food opens at the top whatever the list's scroll position.
          key={food?.id ?? "list"}
          className="flex-1"
          showsVerticalScrollIndicator={false}
          contentContainerClassName="grow pb-16"
        >
          {food ? (
            <FoodDetailBody
              food={food}
              destinationLabel={mealLabel}
              mealValue={mealId}
              mealOptions={mealOptions}
              onMealChange={onMealChange}
              saving={adding === food}
              onSubmit={(amount) => void addAmount(food, amount)}
            />
          ) : (
            <AddFoodSheetBody
              foodSearch={foodSearch}
              tools={[
                {
                  id: "barcode",
                  icon: "ph-barcode",
                  label: t("mobile.foodLog.tools.barcode"),
                  onPress: () => setIsScanning(true),
                },
              ]}
              onAddFood={addServing}
              onOpenFood={openFood}
              onAddRecipe={addRecipe}
              onOpenRecipe={editRecipe}
              onCreateRecipe={() => editRecipe({})}
            />
          )}
        </SheetScroll>
      </Sheet>
      <CoachRecipeEditorModal open={open && recipe !== null} recipe={recipe} onClose={closeRecipe} />
      <BarcodeScannerScreen
        open={open && isScanning}
        onClose={() => setIsScanning(false)}
        onFound={(found, { source }) => {
          setIsScanning(false);
          if (source === "openfoodfacts") toast.success(t("mobile.barcodeScanner.addedFromDatabase"));
          openFood(found);
        }}
      />
    </>
  );
}
