import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { SHADOWS } from "@/ui/shadows";
import { Text } from "@/ui/Text";
import type { ChoiceProps } from "./choice";

const CHOSEN = { ...SHADOWS.fab, transform: [{ scale: 1.015 }] };
const OTHER = { ...SHADOWS.none, transform: [{ scale: 1 }] };

/** One of a few goals; the chosen card stands out a little. */
export function GoalCards<Id extends string>({ options, value, onChange, ariaLabel }: ChoiceProps<Id>) {
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={ariaLabel} className="gap-12">
      {options.map(({ id, label, description, testId }) => {
        const isChosen = id === value;
        const ink = isChosen ? "text-m-on-primary" : "text-m-text";
        return (
          <View key={id} className="rounded-24" style={isChosen ? CHOSEN : OTHER}>
            <Pressable
              haptic
              accessibilityRole="radio"
              aria-checked={isChosen}
              testID={testId}
              onPress={() => onChange(id)}
              className={cn(
                "min-h-80 justify-center gap-4 rounded-24 px-20 py-16",
                isChosen ? "bg-m-primary" : "bg-m-action",
              )}
            >
              <Text tone="inherit" className={cn("font-extrabold text-19", ink)}>
                {label}
              </Text>
              {description ? (
                <Text tone="inherit" className={cn("font-medium text-14 opacity-80", ink)}>
                  {description}
                </Text>
              ) : null}
            </Pressable>
          </View>
        );
      })}
    </View>
  );
}
