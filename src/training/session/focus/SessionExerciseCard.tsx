import { useState } from "react";
import { View } from "react-native";
import { numberOrZero } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { ExerciseDetailSheet } from "../../library/ExerciseDetailSheet";
import { SessionSetTable, type SessionSetTableProps } from "./SessionSetTable";

export interface SessionExerciseCardProps extends SessionSetTableProps {
  /** In the language of the app. */
  exerciseName: string;
  onAddSet: () => void;
  onRemoveSet: () => void;
  /** Undefined if the client may not swap exercises. */
  onChangeExercise?: () => void;
  hideThumbnail?: boolean;
}

/** One exercise of a workout in progress. Its parent holds the sets. */
export function SessionExerciseCard({
  exercise,
  exerciseName,
  onAddSet,
  onRemoveSet,
  onChangeExercise,
  hideThumbnail = false,
  ...table
}: SessionExerciseCardProps) {
  const { t } = useI18n();
  const [isGuideOpen, setIsGuideOpen] = useState(false);
  const { exerciseId, equipment, bodyPart } = exercise;
  const picture = exercise.thumbnailUrl || exercise.thumbnail;
  const restSeconds = numberOrZero(exercise.restSeconds);
  const openGuide = () => setIsGuideOpen(true);
  // After the last set the page opens the next exercise by itself: a tap that was meant for the one before must neither
  // check a set there nor add one.
  const touches = usePointerEventsOnceSeen();
  return (
    // Otherwise Android may remove this view from the native hierarchy, which closes the keyboard of a field in it.
    <View collapsable={false} pointerEvents={touches} className="gap-8 p-12">
      <View className="flex-row items-center gap-10">
        {hideThumbnail ? null : (
          <Pressable
            accessibilityLabel={t("app.fitness.howToPerform", { name: exerciseName })}
            onPress={openGuide}
            className="size-44 items-center justify-center overflow-hidden rounded-10 bg-white"
          >
            {picture ? (
              <AppImage src={picture} fill contentFit="contain" />
            ) : (
              <Icon n="ph-barbell" s={20} className="text-black/40" />
            )}
          </Pressable>
        )}
        <Pressable
          pressScale="none"
          accessibilityLabel={t("app.fitness.howToPerform", { name: exerciseName })}
          onPress={openGuide}
          className="min-h-44 min-w-0 flex-1 flex-row items-center gap-6"
        >
          <Text numberOfLines={2} className="shrink font-bold text-18">
            {exerciseName}
          </Text>
          <Icon n="ph-info" s={16} className="shrink-0 text-m-muted" />
        </Pressable>
        {onChangeExercise ? (
          <IconButton
            n="ph-arrows-left-right"
            size={36}
            accessibilityLabel={t("plans.changeExercise")}
            onPress={onChangeExercise}
          />
        ) : null}
      </View>
      {restSeconds > 0 ? (
        <View className="flex-row items-center gap-6">
          <Icon n="ph-timer" s={16} className="text-brand-text" />
          <Text tone="brand" className="font-medium text-14">
            {t("app.workoutSession.restTimerLabel", { seconds: restSeconds })}
          </Text>
        </View>
      ) : null}
      <SessionSetTable exercise={exercise} {...table} />
      <View className="flex-row items-center gap-8">
        <Button countsEachTap color="inherit" className="flex-1 rounded-full bg-m-action" onPress={onAddSet}>
          {t("app.workoutSession.addSet")}
        </Button>
        {exercise.setRows.length > 1 ? (
          <IconButton
            countsEachTap
            n="ph-minus"
            accessibilityLabel={t("app.workoutSession.removeSet")}
            className="bg-m-action"
            onPress={onRemoveSet}
          />
        ) : null}
      </View>
      <ExerciseDetailSheet
        open={isGuideOpen}
        exercise={
          exerciseId
            ? { id: exerciseId, name: exercise.name || exerciseName, equipment, bodyPart, gifUrl: picture }
            : null
        }
        onClose={() => setIsGuideOpen(false)}
      />
    </View>
  );
}
