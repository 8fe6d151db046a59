import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import type { AdminNavItem } from "./nav-items";

/** Holds the place of a screen that is still to come. */
export function ScreenStandIn({ item: { icon, label } }: { item: AdminNavItem }) {
  const { t } = useI18n();
  return (
    <View className="items-center gap-12 py-64">
      <View className="size-72 items-center justify-center rounded-full bg-m-action">
        <Icon n={icon} s={32} className="text-m-muted" />
      </View>
      <Text tone="secondary" className="text-16">
        {t(label)}
      </Text>
    </View>
  );
}
