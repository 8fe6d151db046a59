import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface ChoiceTileProps {
  label: string;
  picture: string | null;
  pictureSize?: number;
  /** Stands where there is no picture. */
  icon?: IconName;
  isActive: boolean;
  disabled?: boolean;
  /** Without it the tile can't be changed. */
  onPress?: () => void;
}

/** One of several things to choose from, four in a row. */
export function ChoiceTile({
  label,
  picture,
  pictureSize = 26,
  icon = "ph-barbell",
  isActive,
  disabled,
  onPress,
}: ChoiceTileProps) {
  const content = (
    <>
      <View
        className={cn(
          "size-56 items-center justify-center rounded-full border-2",
          isActive ? "border-brand bg-brand-tint" : "border-border",
        )}
      >
        {picture ? (
          <AppImage src={picture} width={pictureSize} contentFit="contain" />
        ) : (
          <Icon n={icon} s={pictureSize} className="text-m-muted" />
        )}
      </View>
      <Text variant="caption" tone={isActive ? "brand" : "secondary"} numberOfLines={1}>
        {label}
      </Text>
    </>
  );
  const place = "w-1/4 items-center gap-6 px-4 py-8";
  if (!onPress) return <View className={place}>{content}</View>;
  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={label}
      aria-selected={isActive}
      disabled={disabled}
      onPress={onPress}
      className={place}
    >
      {content}
    </Pressable>
  );
}
