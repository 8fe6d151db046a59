import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

/** For an exercise that was never logged. */
export function HistoryEmptyState() {
  const { t } = useI18n();
  return (
    <View className="items-center gap-8 px-16 py-40">
      <View className="mb-4 size-64 items-center justify-center rounded-full bg-surface-2">
        <Icon n="ph-clock-counter-clockwise" s={28} className="text-ink-2" />
      </View>
      <Text variant="h6" className="text-center">
        {t("mobile.exerciseDetail.emptyTitle")}
      </Text>
      <Text variant="body-sm" tone="secondary" className="text-center">
        {t("mobile.exerciseDetail.emptyBody")}
      </Text>
    </View>
  );
}
