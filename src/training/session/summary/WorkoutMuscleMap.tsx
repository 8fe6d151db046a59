import { View } from "react-native";
import {
  type MuscleRow,
  muscleGroupsLine,
  sessionMuscleGroups,
  sessionMuscleStates,
} from "@/domain/training/session-muscles";
import { useI18n } from "@/i18n/provider";
import { MuscleMap } from "@/ui/charts/MuscleMap";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/Text";

interface WorkoutMuscleMapProps {
  exercises: readonly MuscleRow[];
  height?: number;
  className?: string;
}

const MOST_NAMES = 4;

/** What a workout has trained, on a person from both sides and in words. */
export function WorkoutMuscleMap({ exercises, height = 220, className }: WorkoutMuscleMapProps) {
  const { t } = useI18n();
  const states = sessionMuscleStates(exercises);
  if (Object.keys(states).length === 0) return null;
  const line = muscleGroupsLine(sessionMuscleGroups(exercises), t, MOST_NAMES);
  return (
    <View className={cn("items-center gap-8", className)}>
      <View className="flex-row justify-center gap-16">
        <MuscleMap view="front" height={height} muscleStates={states} />
        <MuscleMap view="back" height={height} muscleStates={states} />
      </View>
      {line ? (
        <Text tone="secondary" className="text-center text-14">
          {line}
        </Text>
      ) : null}
    </View>
  );
}
