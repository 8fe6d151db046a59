import type { ReactNode } from "react";
import { View } from "react-native";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { Pressable } from "../../Pressable";
import { Text } from "../../Text";

export interface CoachLibraryHeaderActionProps {
  icon: IconName;
  label: string;
  hint?: string;
  onClick: () => void;
  /** Shown below the button; by default `leading`. */
  secondary?: ReactNode;
  leading?: ReactNode;
}

/** The large button at the head of a library. */
export function CoachLibraryHeaderAction({
  icon,
  label,
  hint,
  onClick,
  secondary,
  leading,
}: CoachLibraryHeaderActionProps) {
  return (
    <View className="gap-8">
      <Pressable
        pressScale="button"
        accessibilityHint={hint}
        onPress={onClick}
        className="min-h-52 flex-row items-center justify-center gap-8 rounded-full bg-m-primary px-20"
      >
        <Icon n={icon} s={20} className="text-m-on-primary" />
        <Text numberOfLines={1} className="shrink font-semibold text-16 text-m-on-primary">
          {label}
        </Text>
      </Pressable>
      {hint ? <Text className="text-13 text-m-muted">{hint}</Text> : null}
      {secondary ?? leading}
    </View>
  );
}
