import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";

interface CameraHeadProps {
  title: string;
  onClose: () => void;
  /** A button at the end. */
  children?: ReactNode;
}

/** A title and a close button over the camera picture. */
export function CameraHead({ title, onClose, children }: CameraHeadProps) {
  const { t } = useI18n();
  const { top } = useSafeAreaInsets();
  return (
    <View
      pointerEvents="box-none"
      className="absolute inset-x-0 flex-row items-center justify-between px-16"
      style={{ top: top + 8 }}
    >
      <IconButton
        n="ph-x"
        size={44}
        accessibilityLabel={t("common.close")}
        onPress={onClose}
        className="bg-black/40"
        iconClassName="text-white"
      />
      <View pointerEvents="none" className="shrink rounded-full bg-black/40 px-14 py-8">
        <Text variant="h6" tone="inherit" accessibilityRole="header" numberOfLines={1} className="text-white">
          {title}
        </Text>
      </View>
      {children ?? <View className="w-44" />}
    </View>
  );
}
