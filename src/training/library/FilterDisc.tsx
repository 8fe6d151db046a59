import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

const RING = 5;

export interface FilterDiscProps {
  label: string;
  iconSource?: string | null;
  /** Shown where there is no picture. */
  iconName?: IconName;
  isSelected: boolean;
  isDisabled?: boolean;
  /** Only one of several can be selected, as with radio buttons. */
  choosesOne?: boolean;
  /** The label also stands under the picture. */
  hasCaption?: boolean;
  /** The picture fills the circle. */
  isRound?: boolean;
  diameter: number;
  /** Of the column with the label. */
  width?: number;
  onPress: () => void;
}

/** A round picture that switches something on and off, such as a filter. */
export function FilterDisc({
  label,
  iconSource,
  iconName = "ph-barbell",
  isSelected,
  isDisabled = false,
  choosesOne = false,
  hasCaption = true,
  isRound = false,
  diameter,
  width = diameter + 8,
  onPress,
}: FilterDiscProps) {
  const inset = isRound ? 0 : diameter * 0.16;
  const inner = diameter - 2 * RING;
  return (
    <Pressable
      pressScale="none"
      accessibilityRole={choosesOne ? "radio" : "checkbox"}
      aria-checked={isSelected}
      accessibilityLabel={label}
      disabled={isDisabled}
      onPress={onPress}
      className={cn("items-center gap-6", isDisabled && "opacity-30")}
      style={{ width }}
    >
      <View
        className={cn(
          "items-center justify-center rounded-full border-2",
          isSelected ? "border-m-primary bg-m-primary-light" : "border-transparent",
        )}
        style={{ width: diameter, height: diameter }}
      >
        <View
          className="items-center justify-center overflow-hidden rounded-full bg-white"
          style={{ width: inner, height: inner, padding: inset }}
        >
          {iconSource ? (
            <AppImage src={iconSource} fill contentFit="contain" transition={0} />
          ) : (
            <Icon n={iconName} s={Math.round(diameter * 0.36)} className="text-black" />
          )}
        </View>
      </View>
      {isSelected ? (
        <View
          className="absolute top-0 size-20 items-center justify-center rounded-full bg-m-primary"
          style={{ end: (width - diameter) / 2 }}
        >
          <Icon n="ph-check" s={12} className="text-m-on-primary" />
        </View>
      ) : null}
      {hasCaption ? (
        <Text
          variant="caption"
          tone="inherit"
          numberOfLines={1}
          adjustsFontSizeToFit
          className={cn("w-full text-center", isSelected ? "font-semibold text-brand-text" : "text-ink")}
        >
          {label}
        </Text>
      ) : null}
    </Pressable>
  );
}
