import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import { AppImage } from "@/ui/images/AppImage";

interface ScreenshotPreviewProps {
  screenshot: string;
  onRemove: () => void;
}

/** The whole screenshot of a report, with a button to remove it. */
export function ScreenshotPreview({ screenshot, onRemove }: ScreenshotPreviewProps) {
  const { t } = useI18n();
  return (
    <View className="h-200 overflow-hidden rounded-12 bg-surface-2">
      <AppImage src={screenshot} fill contentFit="contain" />
      <View className="absolute end-8 top-8">
        <IconButton
          n="ph-x"
          s={14}
          size={32}
          isAlone
          className="bg-scrim-heavy"
          iconClassName="text-white"
          accessibilityLabel={t("feedback.removeScreenshot")}
          onPress={onRemove}
        />
      </View>
    </View>
  );
}
