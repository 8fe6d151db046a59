import { View } from "react-native";
import { exerciseName } from "@/domain/training/exercise-name";
import { bodyPartLabel } from "@/domain/training/exercise-taxonomy";
import type { GeneratedWorkout } from "@/domain/training/generated-workout";
import type { Exercise } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import { RowName } from "@/ui/row-name";
import { Text } from "@/ui/Text";
import { ExerciseImage } from "../library/ExerciseImage";

interface GeneratedExercisesProps {
  workout: GeneratedWorkout;
  busy: boolean;
  onExchange: (index: number) => void;
  onRemove: (index: number) => void;
}

/** The generated exercises, to review before they are added. */
export function GeneratedExercises({ workout, busy, onExchange, onRemove }: GeneratedExercisesProps) {
  const { t, locale } = useI18n();
  const { exercises, setsPerExercise, fromCache } = workout;
  if (exercises.length === 0) return <Text tone="secondary">{t("app.workout.generateEmpty")}</Text>;
  const nameOf = (exercise: Exercise) => exerciseName(exercise, locale) || t("app.fitness.exerciseFallback");
  const about = ({ bodyPart }: Exercise) =>
    [t("app.workout.setCount", { count: setsPerExercise }), bodyPart && bodyPartLabel(t, bodyPart)]
      .filter(Boolean)
      .join(" · ");
  return (
    <View className="gap-12">
      <View className="flex-row justify-between gap-8">
        <Text className="font-semibold">{t("app.workout.generatedCount", { count: exercises.length })}</Text>
        {fromCache ? (
          <Text variant="caption" tone="brand">
            {t("app.workout.fromCache")}
          </Text>
        ) : null}
      </View>
      {exercises.map((exercise, index) => (
        // The index makes the key unique: after an exchange, an exercise may be listed twice.
        <View key={`${exercise.id} ${index}`} className="flex-row items-center gap-8">
          <ExerciseImage exercise={exercise} size={44} rounded={false} />
          <View className="min-w-0 flex-1">
            <Text numberOfLines={2} className="font-semibold text-15">
              {nameOf(exercise)}
            </Text>
            <Text variant="caption" tone="secondary" numberOfLines={1}>
              {about(exercise)}
            </Text>
          </View>
          <RowName value={nameOf(exercise)}>
            <IconButton
              n="ph-arrows-clockwise"
              accessibilityLabel={t("plans.changeExercise")}
              disabled={busy}
              onPress={() => onExchange(index)}
            />
            <IconButton
              n="ph-trash"
              accessibilityLabel={t("plans.removeExercise")}
              iconClassName="text-m-error"
              disabled={busy}
              onPress={() => onRemove(index)}
            />
          </RowName>
        </View>
      ))}
    </View>
  );
}
