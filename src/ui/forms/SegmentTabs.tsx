import { View } from "react-native";
import { cn, defaultRadius } from "../cn";
import { haptics } from "../haptics";
import { Pressable } from "../Pressable";
import { SizedText } from "../SizedText";
import type { SelectOption } from "./select-option";

export interface SegmentTabsProps<Value> {
  options: readonly SelectOption<NoInfer<Value>>[];
  value: Value;
  onChange: (value: Value) => void;
  fontSize?: number;
  className?: string;
  accessibilityLabel?: string;
}

/** A tab is only half as high as a touch target. */
const BEYOND = { top: 8, bottom: 8 };

/** Tabs in a row, the selected one filled. Pressing that one does nothing. */
export function SegmentTabs<Value>({
  options,
  value,
  onChange,
  fontSize = 11.5,
  className,
  accessibilityLabel,
}: SegmentTabsProps<Value>) {
  const choose = (next: Value) => {
    if (next === value) return;
    haptics.selection();
    onChange(next);
  };
  return (
    <View
      accessibilityRole="tablist"
      accessibilityLabel={accessibilityLabel}
      className={cn("flex-row gap-4 bg-m-action p-4", defaultRadius("rounded-12", className), className)}
    >
      {options.map((option) => {
        const selected = option.value === value;
        return (
          <Pressable
            key={String(option.value)}
            pressScale="none"
            hitSlop={BEYOND}
            accessibilityRole="tab"
            accessibilityState={{ selected }}
            onPress={() => choose(option.value)}
            className={cn(
              "min-w-0 flex-1 items-center justify-center rounded-12 px-2 py-6",
              selected && "bg-m-primary",
            )}
          >
            <SizedText
              size={fontSize}
              weight={selected ? 700 : 500}
              className={selected ? "text-m-on-primary" : "text-m-muted"}
            >
              {option.label}
            </SizedText>
          </Pressable>
        );
      })}
    </View>
  );
}
