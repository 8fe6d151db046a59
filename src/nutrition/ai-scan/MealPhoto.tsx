import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { AppImage } from "@/ui/images/AppImage";
import { PHONE_SIZED } from "@/ui/images/picture-size";

interface MealPhotoProps {
  uri: string;
  /** The frame's proportions; without any they are those of a camera. */
  className?: string;
  /** Rendered over the picture. */
  children?: ReactNode;
}

/** The photo of a meal, cropped to its frame. */
export function MealPhoto({ uri, className = "aspect-4/3", children }: MealPhotoProps) {
  const { t } = useI18n();
  return (
    <View className={cn(PHONE_SIZED, "overflow-hidden rounded-16 bg-surface-2", className)}>
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={t("app.searchSheet.scan.previewAlt")}
        className="absolute inset-0"
      >
        <AppImage src={uri} fill contentFit="cover" />
      </View>
      {children}
    </View>
  );
}
