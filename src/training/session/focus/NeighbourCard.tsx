import { View } from "react-native";
import { sessionExerciseName } from "@/domain/training/exercise-name";
import { bodyPartIcon } from "@/domain/training/exercise-pictures";
import type { SessionExercise } from "@/domain/training/session";
import { isExerciseComplete, sessionTotals } from "@/domain/training/set-maths";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { SessionThumbnail } from "@/ui/SessionThumbnail";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";

interface NeighbourCardProps {
  exercise: SessionExercise | null | undefined;
  direction: "previous" | "next";
  onPress: () => void;
}

/** The exercise before or after the one in view. A press goes there. */
export function NeighbourCard({ exercise, direction, onPress }: NeighbourCardProps) {
  const { t, locale } = useI18n();
  if (!exercise) return null;
  const isPrevious = direction === "previous";
  const label = t(isPrevious ? "app.workoutSession.focus.previous" : "app.workoutSession.focus.upNext");
  const name = sessionExerciseName(exercise, locale);
  const { loggedSets, plannedSets } = sessionTotals([exercise]);
  const isComplete = isExerciseComplete(exercise);
  const tone = isComplete ? "text-success-letters" : "text-m-muted";
  return (
    <Pressable
      accessibilityLabel={`${label}: ${name}`}
      accessibilityValue={spokenValue(
        t("app.workoutSession.setsDone", { done: loggedSets, total: plannedSets }),
      )}
      onPress={onPress}
      className={cn(
        "min-h-64 flex-row items-center gap-12 rounded-16 bg-m-paper px-12 py-8",
        isPrevious && "opacity-72",
      )}
    >
      <SessionThumbnail
        photo={exercise.thumbnailUrl || exercise.thumbnail}
        icon={bodyPartIcon(exercise.bodyPart)}
        size={40}
      />
      <View className="min-w-0 flex-1">
        <Text tone="secondary" className="text-12">
          {label}
        </Text>
        <Text numberOfLines={2} className="font-bold text-15">
          {name}
        </Text>
      </View>
      {isComplete ? <Icon n="ph-check" s={18} className="text-success" /> : null}
      <Text tone="inherit" className={cn("font-medium text-14", tone)} style={TABULAR_NUMS}>
        {`${loggedSets}/${plannedSets}`}
      </Text>
      <Icon n={isPrevious ? "ph-caret-up" : "ph-caret-down"} s={16} className={tone} />
    </Pressable>
  );
}
