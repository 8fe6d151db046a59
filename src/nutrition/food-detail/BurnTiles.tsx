import { View } from "react-native";
import { burnMinutesForCalories } from "@/domain/nutrition/food-amounts";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { SectionLabel } from "@/ui/staff/SectionLabel";
import { Text } from "@/ui/Text";

const ACTIVITIES = [
  { id: "running", icon: "ph-person-simple-run" },
  { id: "swimming", icon: "ph-swimming-pool" },
  { id: "cycling", icon: "ph-bicycle" },
  { id: "strength", icon: "ph-barbell" },
] as const;

/** How long one would have to move for these calories. */
export function BurnTiles({ calories }: { calories: number }) {
  const { t } = useI18n();
  const minutes = burnMinutesForCalories(calories);
  return (
    <View className="gap-8">
      <SectionLabel>{t("coach.nutrition.burnThisFood")}</SectionLabel>
      <View className="flex-row gap-8">
        {ACTIVITIES.map(({ id, icon }) => (
          <View key={id} className="min-w-0 flex-1 items-center gap-4 rounded-12 bg-m-action px-4 py-10">
            <Icon n={icon} s={18} className="text-brand-text" />
            <Text variant="caption" tone="secondary" numberOfLines={1}>
              {t(`coach.nutrition.burn.${id}`)}
            </Text>
            <Text className="font-semibold text-14">
              {t("coach.nutrition.minutesShort", { count: minutes[id] })}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}
