import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import { MealPhoto } from "./MealPhoto";

interface PhotoPreviewProps {
  uri: string;
  onRetake: () => void;
  onRemove: () => void;
}

export function PhotoPreview({ uri, onRetake, onRemove }: PhotoPreviewProps) {
  const { t } = useI18n();
  const button = { size: 44, className: "bg-black/50", iconClassName: "text-white" };
  return (
    <MealPhoto uri={uri}>
      <View className="absolute end-8 top-8 flex-row gap-8">
        <IconButton
          {...button}
          n="ph-camera"
          accessibilityLabel={t("mobile.hybridScan.retake")}
          onPress={onRetake}
        />
        <IconButton
          {...button}
          n="ph-x"
          accessibilityLabel={t("mobile.hybridScan.removePhoto")}
          onPress={onRemove}
        />
      </View>
    </MealPhoto>
  );
}
