import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";

export function OrDivider() {
  const { t } = useI18n();
  return (
    <View className="flex-row items-center gap-12">
      <View className="h-px flex-1 bg-border" />
      <Text tone="secondary" className="text-14">
        {t("app.auth.or")}
      </Text>
      <View className="h-px flex-1 bg-border" />
    </View>
  );
}
