import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { textKeyFrom } from "@/i18n/translate";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";

const LEVELS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];

/** From green over amber to red. */
export function effortColor(rating: number): { text: string; fill: string } {
  if (rating <= 3) return { text: "text-success-letters", fill: "bg-success" };
  return rating <= 6
    ? { text: "text-warning-letters", fill: "bg-warning" }
    : { text: "text-danger", fill: "bg-danger" };
}

const TOUCH_AREA = { top: 12, bottom: 12 };

interface EffortScaleProps {
  rating: number;
  onChange: (rating: number) => void;
  label: string;
}

/** Ten steps to press, filled up to the one that is chosen. */
export function EffortScale({ rating, onChange, label }: EffortScaleProps) {
  const { t } = useI18n();
  const { fill } = effortColor(rating);
  return (
    <View className="w-full max-w-300 gap-8">
      <View accessibilityRole="radiogroup" accessibilityLabel={label} className="flex-row gap-4">
        {LEVELS.map((level) => (
          <Pressable
            key={level}
            pressScale="none"
            accessibilityRole="radio"
            accessibilityLabel={String(level)}
            accessibilityValue={spokenValue(t(textKeyFrom(`app.workout.rpe.levels.${level}.title`)))}
            aria-checked={level === rating}
            hitSlop={TOUCH_AREA}
            onPress={() => onChange(level)}
            className={cn("h-20 flex-1 rounded-4", level <= rating ? fill : "bg-m-selected")}
          />
        ))}
      </View>
      <View className="flex-row justify-between">
        {[LEVELS[0], LEVELS.at(-1)].map((level) => (
          <Text key={level} className="text-12 text-m-muted">
            {level}
          </Text>
        ))}
      </View>
    </View>
  );
}
