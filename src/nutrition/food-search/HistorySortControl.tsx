import { View } from "react-native";
import type { HistorySort } from "@/domain/nutrition/food-lists";
import { useI18n } from "@/i18n/provider";
import { ToggleGroup } from "@/ui/forms/ToggleGroup";
import { FoodSectionTitle } from "./FoodSections";

const HISTORY_SORTS = [
  { id: "recent", icon: "ph-clock", labelKey: "mobile.addFood.sort.recent" },
  { id: "frequent", icon: "ph-fire", labelKey: "mobile.addFood.sort.frequent" },
  { id: "alphabetical", icon: "ph-text-aa", labelKey: "mobile.addFood.sort.alphabetical" },
] as const;

interface HistorySortControlProps {
  sort: HistorySort;
  onChange: (sort: HistorySort) => void;
}

/** Chooses the order of the logged foods. */
export function HistorySortControl({ sort, onChange }: HistorySortControlProps) {
  const { t } = useI18n();
  return (
    <View className="gap-10">
      <FoodSectionTitle>{t("mobile.addFood.sort.label")}</FoodSectionTitle>
      <ToggleGroup
        size="small"
        value={sort}
        onChange={onChange}
        options={HISTORY_SORTS.map(({ id, icon, labelKey }) => ({ value: id, icon, label: t(labelKey) }))}
      />
    </View>
  );
}
