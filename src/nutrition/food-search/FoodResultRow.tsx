import { View } from "react-native";
import { foodNameForQuery } from "@/domain/nutrition/food-names";
import type { Food } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { Skeleton } from "@/ui/forms/Skeleton";
import { IconButton } from "@/ui/IconButton";
import { ListGroupRow } from "@/ui/ListGroupRow";
import { RowName } from "@/ui/row-name";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { foodRowSubtitle } from "./food-row-subtitle";

export interface FoodResultRowProps {
  food: Food;
  onSelect: (food: Food) => void;
  addLabelKey?: TextKey;
  /** Shows the food by the name that matches this text. */
  searchQuery?: string;
}

/** A food to pick: the row and its plus do the same. */
export function FoodResultRow({
  food,
  onSelect,
  addLabelKey = "foodSearch.addFood",
  searchQuery = "",
}: FoodResultRowProps) {
  const { t, locale } = useI18n();
  const name = foodNameForQuery(food.name, searchQuery, locale);
  const select = () => onSelect(food);
  return (
    <View className="min-h-60 flex-row items-center pe-12">
      <ListGroupRow className="flex-1 self-stretch" onPress={select}>
        <View className="min-w-0 flex-1 gap-2 py-8">
          <Text numberOfLines={1} className="font-medium text-15">
            {name}
          </Text>
          <Text tone="secondary" numberOfLines={1} className="text-13" style={TABULAR_NUMS}>
            {foodRowSubtitle(food, t)}
          </Text>
        </View>
      </ListGroupRow>
      <RowName value={name}>
        <IconButton
          n="ph-plus"
          s={18}
          size={32}
          className="bg-brand-tint"
          iconClassName="text-brand-text"
          accessibilityLabel={t(addLabelKey)}
          onPress={select}
        />
      </RowName>
    </View>
  );
}

/** A placeholder for a row that is loading. */
export const FoodResultSkeletonRow = () => (
  <View className="min-h-60 flex-row items-center gap-12 px-12">
    <Skeleton width={40} height={40} />
    <View className="flex-1 gap-6">
      <Skeleton width="60%" height={12} />
      <Skeleton width="40%" height={10} />
    </View>
    <Skeleton width={32} height={32} circle />
  </View>
);
