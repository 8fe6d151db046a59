import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { MEAL_TIMING_BY_KEY, resolveMealSlotKey } from "@/domain/nutrition/meal-slots";
import type { MealRow } from "@/domain/nutrition/plan-form";
import { mealLoggedMacros } from "@/domain/nutrition/plan-week";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Menu } from "@/ui/menu/Menu";
import type { MenuItem } from "@/ui/menu/menu-item";
import { Paper } from "@/ui/Paper";
import { Pressable } from "@/ui/Pressable";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { Divider } from "@/ui/staff/Divider";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { CoachNutritionMealFoodRow, type PlannedFoodActions } from "./CoachNutritionMealFoodRow";
import { PlanMealTabs } from "./PlanMealTabs";
import { type MealManagement, useMealManagement } from "./use-meal-management";

export interface CoachNutritionMealListProps extends PlannedFoodActions, Partial<MealManagement> {
  /** The day's meals in their order. */
  meals: readonly MealRow[];
  /** The meals of all days, for changes to the whole week. */
  planMeals?: readonly MealRow[];
  /** A write is in progress. */
  actionsDisabled?: boolean;
  onAddFood: (mealId: string) => void;
  onCopyDay?: (() => void) | null;
  /** Without a surface of its own. */
  isEmbedded?: boolean;
}

function clockOf(meal: MealRow): string {
  const clock = /^\d{1,2}:\d{2}/.exec(meal.mealTiming)?.[0];
  return clock?.padStart(5, "0") ?? MEAL_TIMING_BY_KEY[resolveMealSlotKey(meal)];
}

function MealFacts({ meal }: { meal: MealRow }) {
  const { t } = useI18n();
  const planned = roundTo(mealLoggedMacros(meal).calories);
  const target = roundTo(numberOrZero(meal.targetCalories));
  const energy = `${target > 0 ? `${planned} / ${target}` : planned} ${t("coach.nutrition.kcal")}`;
  return (
    <Text tone="secondary" className="px-16 py-12 text-13" style={TABULAR_NUMS}>
      {`${clockOf(meal)} · ${energy}`}
    </Text>
  );
}

const Frame = ({ isEmbedded, children }: { isEmbedded: boolean; children: ReactNode }) =>
  isEmbedded ? (
    <View className="overflow-hidden">{children}</View>
  ) : (
    <Paper className="overflow-hidden">{children}</Paper>
  );

/** The meals of one day of a plan, with their foods. The caller carries out the changes. */
export function CoachNutritionMealList({
  meals,
  planMeals = meals,
  actionsDisabled = false,
  onAddFood,
  onRemoveFood,
  onCloneFood,
  onCopyDay,
  isEmbedded = false,
  ...management
}: CoachNutritionMealListProps) {
  const { t } = useI18n();
  const [selectedId, setSelectedId] = useState<string | null>(null);
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const managing = useMealManagement({
    ...management,
    planMeals,
    onMealsChanged: () => setSelectedId(null),
  });
  const isBusy = actionsDisabled || managing.isPending;
  const meal = meals.find(({ localId }) => localId === selectedId) ?? meals[0];

  if (!meal) {
    const hint = <Text tone="secondary">{t("coach.nutrition.noMealsForDay")}</Text>;
    if (!management.onAddMeal) return hint;
    return (
      <>
        <Paper className="flex-row items-center gap-12 p-16">
          <View className="min-w-0 flex-1">{hint}</View>
          <AdminIconButton
            icon="ph-plus"
            label={t("coach.nutrition.editor.addMeal")}
            variant="filled"
            active
            size={44}
            iconSize={20}
            disabled={isBusy}
            onPress={managing.add}
          />
        </Paper>
        {managing.dialog}
      </>
    );
  }

  const { first, last } = managing.itemsFor(meal);
  const copy: MenuItem[] = onCopyDay
    ? [{ value: "copyDay", icon: "ph-copy", label: t("plans.copyDayButton"), onPress: onCopyDay }]
    : [];
  const items = [...first, ...copy, ...last].map((item) => ({ ...item, disabled: isBusy }));

  return (
    <>
      <Frame isEmbedded={isEmbedded}>
        <PlanMealTabs
          meals={meals}
          selected={meal}
          onSelect={({ localId }) => setSelectedId(localId)}
          onMore={items.length > 0 ? () => setIsMenuOpen(!isBusy) : undefined}
        />
        <MealFacts meal={meal} />
        {meal.foods.length > 0 ? (
          <>
            <Divider />
            {meal.foods.map((food, index) => (
              <CoachNutritionMealFoodRow
                key={food.localId}
                meal={meal}
                food={food}
                targetMeals={meals}
                actionsDisabled={actionsDisabled}
                onCloneFood={onCloneFood}
                onRemoveFood={onRemoveFood}
                isLast={index === meal.foods.length - 1}
              />
            ))}
          </>
        ) : (
          <Text tone="secondary" className="px-16 pt-8 pb-24 text-center text-14">
            {t("coach.nutrition.editor.noFoodsYet")}
          </Text>
        )}
        <Pressable
          pressScale="none"
          disabled={actionsDisabled}
          accessibilityLabel={t("coach.nutrition.addFood")}
          onPress={() => onAddFood(meal.localId)}
          className="min-h-44 flex-row items-center justify-center gap-8 bg-m-primary px-16"
        >
          <Icon n="ph-plus" s={18} className="text-m-on-primary" />
          <Text tone="inherit" className="font-semibold text-15 text-m-on-primary">
            {t("coach.nutrition.addFood")}
          </Text>
        </Pressable>
      </Frame>
      <Menu open={isMenuOpen} onClose={() => setIsMenuOpen(false)} title={meal.name} items={items} />
      {managing.dialog}
    </>
  );
}
