import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import type { ChoiceProps } from "./choice";

/** One of a few answers, each across the whole width. */
export function ChoiceStack<Id extends string>({ options, value, onChange, ariaLabel }: ChoiceProps<Id>) {
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={ariaLabel} className="gap-10">
      {options.map(({ id, label, description, testId }) => {
        const isChosen = id === value;
        const ink = isChosen ? "text-m-on-primary" : "text-m-text";
        return (
          <Pressable
            key={id}
            pressScale="button"
            haptic
            accessibilityRole="radio"
            aria-checked={isChosen}
            testID={testId}
            onPress={() => onChange(id)}
            className={cn(
              "min-h-60 justify-center gap-2 px-24 py-14",
              description ? "rounded-24" : "rounded-full",
              isChosen ? "bg-m-primary" : "bg-m-action",
            )}
          >
            <Text tone="inherit" className={cn("font-bold text-17", ink)}>
              {label}
            </Text>
            {description ? (
              <Text tone="inherit" className={cn("font-medium text-14 opacity-75", ink)}>
                {description}
              </Text>
            ) : null}
          </Pressable>
        );
      })}
    </View>
  );
}
