import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { canOpenAppSettings, openAppSettings } from "@/platform/app-settings";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

const PURPOSES = {
  barcodeScanner: {
    icon: "ph-barcode",
    reason: "mobile.barcodeScanner.permission",
    allow: "mobile.barcodeScanner.allow",
  },
  mealCamera: {
    icon: "ph-camera",
    reason: "mobile.mealCamera.permission",
    allow: "mobile.mealCamera.allow",
  },
} as const;

interface AskForCameraProps {
  what: keyof typeof PURPOSES;
  /** Undefined if the phone no longer asks. */
  onAsk?: () => void;
}

/**
 * Explains the missing camera permission, and leads to the phone's request or, once that is blocked, to its settings.
 */
export function AskForCamera({ what, onAsk }: AskForCameraProps) {
  const { t } = useI18n();
  const { icon, reason, allow } = PURPOSES[what];
  return (
    <View className="flex-1 items-center justify-center gap-16 px-32">
      <Icon n={icon} s={48} className="text-white" />
      <Text tone="inherit" className="text-center text-16 text-white">
        {t(reason)}
      </Text>
      {onAsk ? (
        <Button variant="contained" onPress={onAsk}>
          {t(allow)}
        </Button>
      ) : canOpenAppSettings ? (
        <Button variant="contained" onPress={openAppSettings}>
          {t("app.blocked.openSettings")}
        </Button>
      ) : null}
    </View>
  );
}
