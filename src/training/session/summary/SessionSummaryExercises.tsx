import { View } from "react-native";
import type { ExerciseSummary } from "@/domain/training/session-summary";
import { formatKilograms } from "@/domain/training/workout-format";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { Eyebrow } from "./Eyebrow";

function resultLine({ setCount, topSet, averageRpe }: ExerciseSummary, t: Translate): string {
  const weight = formatKilograms(topSet?.weightKg);
  const top = topSet && t("app.workout.summary.topSet", { sets: setCount, reps: topSet.reps, weight });
  const effort = (averageRpe ?? 0) > 0 && t("app.workout.summary.rpeValue", { rpe: averageRpe });
  return [top, effort].filter(Boolean).join(" · ");
}

/** What was done of each exercise, and whether it was a record. */
export function SessionSummaryExercises({ exercises }: { exercises: readonly ExerciseSummary[] }) {
  const { t } = useI18n();
  if (exercises.length === 0) return null;
  return (
    <View className="gap-8">
      <Eyebrow>{t("app.workout.summary.perExercise")}</Eyebrow>
      {exercises.map((exercise, index) => (
        <View
          // The index makes the key unique: a workout may have an exercise twice.
          key={`${exercise.key} ${index}`}
          className="flex-row items-center rounded-16 bg-surface-2 px-16 py-12"
        >
          <TextWithEnd
            className="gap-12"
            end={
              <View className="items-end">
                <Num size="md">{exercise.volumeKg}</Num>
                <Text tone="secondary" className="text-12">
                  {t("app.workout.summary.kgVolume")}
                </Text>
              </View>
            }
          >
            <View className="flex-row items-center gap-8">
              <Text numberOfLines={2} className="shrink font-semibold text-16">
                {exercise.name || t("app.fitness.exerciseFallback")}
              </Text>
              {exercise.isPersonalRecord ? (
                <View className="rounded-full bg-m-primary px-8 py-2">
                  <Text tone="inherit" className="font-bold text-11 text-m-on-primary">
                    {t("app.workout.summary.prBadge")}
                  </Text>
                </View>
              ) : null}
            </View>
            <Text tone="secondary" numberOfLines={1} className="text-14">
              {resultLine(exercise, t)}
            </Text>
          </TextWithEnd>
        </View>
      ))}
    </View>
  );
}
