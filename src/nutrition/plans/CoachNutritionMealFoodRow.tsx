import { useState } from "react";
import { View } from "react-native";
import { roundTo } from "@/domain/numbers";
import { pieceLabelKey, piecesIn, unitLabel } from "@/domain/nutrition/food-amounts";
import type { FoodRow, MealRow } from "@/domain/nutrition/plan-form";
import { foodLoggedMacros } from "@/domain/nutrition/plan-week";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { cn } from "@/ui/cn";
import { Menu } from "@/ui/menu/Menu";
import type { MenuItem } from "@/ui/menu/menu-item";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";

export interface PlannedFoodActions {
  onCloneFood: (sourceMealId: string, foodId: string, targetMealId: string) => void;
  onRemoveFood: (mealId: string, foodId: string) => void;
}

export interface CoachNutritionMealFoodRowProps extends PlannedFoodActions {
  meal: MealRow;
  food: FoodRow;
  /** The meals of the same day; the food can be copied to the others. */
  targetMeals: readonly MealRow[];
  actionsDisabled?: boolean;
  isLast: boolean;
}

/** A planned food, with a menu to copy or remove it. */
export function CoachNutritionMealFoodRow({
  meal,
  food,
  targetMeals,
  actionsDisabled = false,
  onCloneFood,
  onRemoveFood,
  isLast,
}: CoachNutritionMealFoodRowProps) {
  const { t } = useI18n();
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const [isAsking, setIsAsking] = useState(false);
  const name = food.foodName || t("coach.nutrition.unnamedFood");
  const calories = `${roundTo(foodLoggedMacros(food).calories)} ${t("coach.nutrition.kcal")}`;
  const pieces = piecesIn(food.quantity, food.unit, food.food);
  const amount =
    pieces > 0
      ? `${pieces}${t(`coach.nutrition.units.${pieceLabelKey(food.food)}`)}`
      : `${food.quantity}${unitLabel(food.unit, t)}`;
  const openMenu = () => setIsMenuOpen(true);

  const copies = targetMeals
    .filter(({ localId }) => localId !== meal.localId)
    .map(
      (target): MenuItem => ({
        value: target.localId,
        icon: "ph-copy-simple",
        label: t("mobile.coachMobile.copyTo", { meal: target.name }),
        onPress: () => onCloneFood(meal.localId, food.localId, target.localId),
      }),
    );
  const removal: MenuItem = {
    value: "delete",
    icon: "ph-trash",
    label: t("delete"),
    destructive: true,
    onPress: () => setIsAsking(true),
  };

  return (
    <>
      <Pressable
        feedback="native"
        accessibilityLabel={name}
        accessibilityValue={spokenValue(calories, amount)}
        // A food that the server hasn't confirmed yet can be neither copied nor removed.
        disabled={actionsDisabled || food.pending}
        onPress={openMenu}
        onLongPress={openMenu}
        className={cn(
          "min-h-56 justify-center gap-2 px-16 py-8 active:scale-100",
          !isLast && "border-m-divider border-b",
        )}
      >
        <Text numberOfLines={1} className="text-15">
          {food.foodName}
        </Text>
        <View className="flex-row items-center gap-4">
          <Text tone="secondary" className="text-13" style={TABULAR_NUMS}>
            {calories}
          </Text>
          <Text tone="secondary" className="text-13">
            ·
          </Text>
          <Text tone="secondary" className="text-13" style={[TABULAR_NUMS, { writingDirection: "ltr" }]}>
            {amount}
          </Text>
        </View>
      </Pressable>
      <Menu
        open={isMenuOpen}
        onClose={() => setIsMenuOpen(false)}
        title={name}
        items={[...copies, removal]}
      />
      <ConfirmDialog
        open={isAsking}
        destructive
        title={t("coach.nutrition.deleteFoodTitle")}
        body={t("coach.nutrition.deleteFoodConfirm", { foodName: name })}
        confirmLabel={t("delete")}
        cancelLabel={t("cancel")}
        onConfirm={() => {
          setIsAsking(false);
          onRemoveFood(meal.localId, food.localId);
        }}
        onCancel={() => setIsAsking(false)}
      />
    </>
  );
}
