import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { ScanningView } from "./ScanningView";

export interface FoodScanEntryViewProps {
  scanning?: boolean;
  /** The photo that is being analysed. */
  previewUri?: string;
  onCapture?: () => void;
  onImport?: () => void;
}

/** Invites the user to photograph a meal, or shows that it is being analysed. */
export function FoodScanEntryView({
  scanning = false,
  previewUri = "",
  onCapture,
  onImport,
}: FoodScanEntryViewProps) {
  const { t } = useI18n();
  if (scanning) return <ScanningView previewUri={previewUri} />;
  return (
    <View className="items-center gap-12">
      <Pressable
        accessibilityLabel={t("mobile.foodLog.scan.heroTitle")}
        accessibilityValue={spokenValue(t("mobile.foodLog.scan.heroBody"))}
        onPress={onCapture}
        className="items-center gap-12 self-stretch rounded-card bg-lilac px-24 py-32"
      >
        <View className="h-64 w-64 items-center justify-center rounded-full bg-white">
          <Icon n="ph-camera" s={32} className="text-black" />
        </View>
        <Text tone="inherit" className="text-center font-bold text-18 text-lilac-ink">
          {t("mobile.foodLog.scan.heroTitle")}
        </Text>
        <Text variant="body-sm" tone="inherit" className="text-center text-lilac-ink">
          {t("mobile.foodLog.scan.heroBody")}
        </Text>
      </Pressable>
      <Pressable
        pressScale="button"
        accessibilityLabel={t("mobile.foodLog.scan.fromPhotos")}
        onPress={onImport}
        className="min-h-44 flex-row items-center gap-8 px-12"
      >
        <Icon n="ph-image-square" s={20} className="text-brand-text" />
        <Text tone="brand" className="font-semibold text-15">
          {t("mobile.foodLog.scan.fromPhotos")}
        </Text>
      </Pressable>
    </View>
  );
}
