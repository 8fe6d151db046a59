import { useState } from "react";
import { View } from "react-native";
import { cn, defaultRadius } from "../cn";
import { Icon } from "../Icon";
import { Pressable } from "../Pressable";
import { Text } from "../Text";
import type { SelectOption } from "./select-option";

export interface ToggleGroupProps<Value> {
  options: readonly SelectOption<NoInfer<Value>>[];
  value: Value;
  /** Also called for a press on the chosen segment. */
  onChange: (value: Value) => void;
  size?: "medium" | "small";
  /** If false, `className` has to set a width, which the segments share. */
  fullWidth?: boolean;
  className?: string;
}

const SIZES = {
  small: { segment: "min-h-30 px-10", room: 10, label: "text-12", letter: 6.5, beyond: 7 },
  medium: { segment: "min-h-36 px-12", room: 12, label: "text-13", letter: 7.5, beyond: 4 },
};
const ICON = 22;

/** A few choices side by side in a pill. */
export function ToggleGroup<Value>({
  options,
  value,
  onChange,
  size = "medium",
  fullWidth = true,
  className,
}: ToggleGroupProps<Value>) {
  const sizes = SIZES[size];
  const [width, setWidth] = useState(Number.POSITIVE_INFINITY);
  const needed = Math.max(
    ...options.map(({ label, icon }) => label.length * sizes.letter + (icon ? ICON : 0) + 2 * sizes.room),
  );
  const isTight = width < needed * options.length;
  return (
    <View
      accessibilityRole="tablist"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      className={cn(
        "flex-row bg-m-action p-3",
        defaultRadius("rounded-full", className),
        fullWidth && "self-stretch",
        className,
      )}
    >
      {options.map((option) => {
        const selected = option.value === value;
        return (
          <Pressable
            key={option.label}
            pressScale="none"
            hitSlop={{ top: sizes.beyond, bottom: sizes.beyond }}
            accessibilityRole="tab"
            accessibilityState={{ selected }}
            onPress={() => onChange(option.value)}
            className={cn(
              "min-w-0 flex-1 flex-row items-center justify-center rounded-full",
              sizes.segment,
              // Long words get a smaller font and less padding before they wrap.
              isTight && "px-4",
              selected && "bg-m-paper",
            )}
          >
            {option.icon ? (
              <Icon
                n={option.icon}
                s={16}
                className={cn("me-6", selected ? "text-brand-text" : "text-m-muted")}
              />
            ) : null}
            <Text
              numberOfLines={2}
              className={cn(
                "shrink text-center font-semibold",
                isTight ? "text-12" : sizes.label,
                selected ? "text-m-text" : "text-m-muted",
              )}
            >
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}
