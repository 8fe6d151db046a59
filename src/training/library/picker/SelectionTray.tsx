import { View } from "react-native";
import type { Exercise } from "@/domain/training/records";
import { CircularProgress } from "@/ui/CircularProgress";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { ExerciseImage } from "../ExerciseImage";

interface SelectionTrayProps {
  /** In the order of choosing. */
  exercises: readonly Exercise[];
  label: string;
  busy: boolean;
  onPress: () => void;
}

const SHOWN = 3;

/** The exercises chosen so far, as the button that confirms them. */
export function SelectionTray({ exercises, label, busy, onPress }: SelectionTrayProps) {
  const { palette } = useAppTheme();
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      disabled={busy}
      onPress={onPress}
      className="min-h-60 flex-row items-center gap-12 rounded-full bg-ink ps-10 pe-8"
    >
      <View className="flex-row">
        {exercises.slice(-SHOWN).map((exercise, index) => (
          <View key={exercise.id} className={cn("rounded-full border-2 border-ink", index > 0 && "-ms-14")}>
            <ExerciseImage exercise={exercise} size={36} rounded />
          </View>
        ))}
      </View>
      <Text tone="inherit" numberOfLines={1} className="min-w-0 flex-1 font-bold text-16 text-canvas">
        {label}
      </Text>
      <View className="size-44 items-center justify-center rounded-full bg-m-primary">
        {busy ? (
          <CircularProgress color={palette["on-primary"]} />
        ) : (
          <Icon n="ph-arrow-right" s={20} mirrorInRtl className="text-m-on-primary" />
        )}
      </View>
    </Pressable>
  );
}
