import { ScrollView, View } from "react-native";
import type { MealRow } from "@/domain/nutrition/plan-form";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { haptics } from "@/ui/haptics";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";

interface PlanMealTabsProps {
  meals: readonly MealRow[];
  selected: MealRow;
  onSelect: (meal: MealRow) => void;
  /** Opens the menu of the selected meal, if it has one. */
  onMore?: () => void;
}

/** The meals of a day as tabs; the selected one leads to its menu. */
export function PlanMealTabs({ meals, selected, onSelect, onMore }: PlanMealTabsProps) {
  const { t } = useI18n();
  const press = (meal: MealRow) => {
    haptics.selection();
    if (meal !== selected) onSelect(meal);
    else onMore?.();
  };
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      className="grow-0"
      contentContainerClassName="grow"
    >
      {meals.map((meal) => {
        const isSelected = meal === selected;
        const hasMenu = isSelected && onMore !== undefined;
        return (
          <Pressable
            key={meal.localId}
            pressScale="none"
            accessibilityRole="tab"
            accessibilityState={{ selected: isSelected }}
            accessibilityLabel={meal.name}
            accessibilityValue={spokenValue(hasMenu && t("common.more"))}
            onPress={() => press(meal)}
            className={cn(
              "min-h-44 grow flex-row items-center justify-center gap-6 px-10",
              // In line with the foods below.
              meal === meals[0] && "ps-16",
              isSelected && "bg-m-primary",
            )}
          >
            <View className="max-w-180">
              <Text
                tone="inherit"
                numberOfLines={1}
                className={cn("font-semibold text-14", isSelected ? "text-m-on-primary" : "text-m-muted")}
              >
                {meal.name}
              </Text>
            </View>
            {hasMenu ? <Icon n="ph-dots-three" s={18} className="text-m-on-primary" /> : null}
          </Pressable>
        );
      })}
    </ScrollView>
  );
}
