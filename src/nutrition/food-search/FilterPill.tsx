import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

export interface FilterPillProps {
  isSelected: boolean;
  onPress: () => void;
  /** An icon. */
  leading: ReactNode;
  label: string;
}

/** One filter that can be on or off. */
export function FilterPill({ isSelected, onPress, leading, label }: FilterPillProps) {
  return (
    <Pressable
      pressScale="none"
      hitSlop={4}
      accessibilityRole="checkbox"
      accessibilityState={{ checked: isSelected }}
      accessibilityLabel={label}
      onPress={onPress}
      className={cn(
        "min-h-38 max-w-full flex-row items-center gap-6 rounded-full border ps-6 pe-12",
        isSelected ? "border-m-primary bg-m-primary/10" : "border-m-divider bg-m-paper",
      )}
    >
      <View
        className={cn(
          "h-26 w-26 items-center justify-center rounded-full",
          isSelected ? "bg-m-paper" : "bg-m-action",
        )}
      >
        {leading}
      </View>
      <Text
        tone="inherit"
        numberOfLines={1}
        className={cn("shrink font-semibold text-13", isSelected ? "text-brand-text" : "text-m-text")}
      >
        {label}
      </Text>
      {isSelected ? <Icon n="ph-check" s={14} className="text-brand-text" /> : null}
    </Pressable>
  );
}
