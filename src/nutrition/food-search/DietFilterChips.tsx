import { View } from "react-native";
import { FOOD_DIET_FILTERS } from "@/domain/nutrition/food-filters";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";
import type { FoodFilterProps } from "./food-filter-props";

export function DietFilterChips({
  dietIds,
  onToggleDiet,
}: Pick<FoodFilterProps, "dietIds" | "onToggleDiet">) {
  const { t } = useI18n();
  return (
    <View className="flex-row flex-wrap gap-8">
      {FOOD_DIET_FILTERS.map(({ id, icon, labelKey }) => (
        <Chip
          key={id}
          icon={icon}
          label={t(labelKey)}
          selected={dietIds.includes(id)}
          onPress={() => onToggleDiet(id)}
        />
      ))}
    </View>
  );
}
