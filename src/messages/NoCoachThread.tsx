import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

export function NoCoachThread() {
  const { t } = useI18n();
  return (
    <View className="items-center gap-16 px-32">
      <View className="size-72 items-center justify-center rounded-full bg-surface-2">
        <Icon n="ph-chat-circle-dots" s={32} className="text-ink-2" />
      </View>
      <Text tone="secondary" className="text-center">
        {t("app.messages.noCoachThread")}
      </Text>
    </View>
  );
}
