import { useState } from "react";
import { View } from "react-native";
import { hasSeenElsewhere, noteSeenElsewhere } from "@/data/device/data-origin";
import { useShellActions } from "@/frame/shell-context";
import { useCurrentUser } from "@/hooks/me";
import { useIsDataElsewhere } from "@/hooks/storage/storage-mode";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";

/** Explains why the day is empty if the user's data are on another device. */
export function DataElsewhereBanner() {
  const { t } = useI18n();
  const { set } = useShellActions();
  const me = useCurrentUser();
  const isElsewhere = useIsDataElsewhere();
  const [isClosed, setIsClosed] = useState(false);
  if (!isElsewhere || !me?.id || isClosed || hasSeenElsewhere(me.id)) return null;

  const { id } = me;
  const close = () => {
    noteSeenElsewhere(id);
    setIsClosed(true);
  };
  return (
    <Card className="mb-12 flex-row gap-12 p-16">
      <Icon n="ph-database" s={24} className="text-brand-text" />
      <View className="min-w-0 flex-1 items-start gap-6">
        <View className="pe-28">
          <Text className="text-14">{t("app.more.dataStorage.elsewhere")}</Text>
        </View>
        <Button size="small" variant="tonal" onPress={() => set("sheet", "dataStorage")} className="mt-4">
          {t("app.day.openDataStorage")}
        </Button>
      </View>
      <IconButton
        n="ph-x"
        s={18}
        size={36}
        isAlone
        accessibilityLabel={t("common.close")}
        onPress={close}
        className="absolute end-8 top-8"
      />
    </Card>
  );
}
