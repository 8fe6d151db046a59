import type { Ref } from "react";
import { type TextInput, View } from "react-native";
import { clamp } from "@/domain/numbers";
import type { PreviousSet } from "@/domain/training/exercise-history";
import { sessionExerciseName } from "@/domain/training/exercise-name";
import { bodyPartIcon } from "@/domain/training/exercise-pictures";
import type { SessionExercise } from "@/domain/training/session";
import type { SetPatch } from "@/domain/training/session-edits";
import { useI18n } from "@/i18n/provider";
import { KEYBOARD_DISMISS_MODE } from "@/platform/keyboard/keyboard";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { AppImage } from "@/ui/images/AppImage";
import { MuscleGroupIcon } from "@/ui/MuscleGroupIcon";
import { StepInPlace } from "@/ui/StepInPlace";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { THUMBNAIL_PLACEHOLDER } from "@/ui/theme/palettes";
import { NeighbourCard } from "./NeighbourCard";
import { SessionExerciseCard } from "./SessionExerciseCard";

export interface SessionFocusStackProps {
  exercises: readonly SessionExercise[];
  activeIndex: number;
  onChangeActiveIndex: (index: number) => void;
  /** Last time's sets by the exercise's id. */
  previousByExercise: ReadonlyMap<string, readonly PreviousSet[]>;
  onChangeSet: (exerciseKey: string, setIndex: number, patch: SetPatch) => void;
  onToggleSet: (exerciseKey: string, setIndex: number) => void;
  onAddSet: (exerciseKey: string) => void;
  onRemoveSet: (exerciseKey: string) => void;
  /** Undefined if the client may not swap exercises. */
  onChangeExercise?: (exerciseKey: string) => void;
  /** The first field of the shown exercise whose text is no number. */
  unreadable?: Ref<TextInput | null>;
}

const NOTHING: readonly PreviousSet[] = [];

/** One exercise of the workout, between the one before and the one after. */
export function SessionFocusStack({
  exercises,
  activeIndex,
  onChangeActiveIndex,
  previousByExercise,
  onChangeSet,
  onToggleSet,
  onAddSet,
  onRemoveSet,
  onChangeExercise,
  unreadable,
}: SessionFocusStackProps) {
  const { locale } = useI18n();
  const shown = clamp(activeIndex, 0, exercises.length - 1);
  const exercise = exercises[shown];
  if (!exercise) return null;
  const { key } = exercise;
  const name = sessionExerciseName(exercise, locale);
  return (
    <StepInPlace step={key}>
      <SheetScroll
        // The `key` resets scroll position and guide for each exercise.
        key={key}
        className="flex-1"
        contentContainerClassName="grow gap-8 py-12"
        keyboardDismissMode={KEYBOARD_DISMISS_MODE}
        showsVerticalScrollIndicator={false}
      >
        <NeighbourCard
          exercise={exercises[shown - 1]}
          direction="previous"
          onPress={() => onChangeActiveIndex(shown - 1)}
        />
        <View accessibilityLabel={name} className="grow overflow-hidden rounded-20 bg-m-paper">
          <ExercisePicture exercise={exercise} name={name} place={`${shown + 1} / ${exercises.length}`} />
          <SessionExerciseCard
            exercise={exercise}
            exerciseName={name}
            previousSets={previousByExercise.get(exercise.exerciseId) ?? NOTHING}
            onChangeSet={(setIndex, patch) => onChangeSet(key, setIndex, patch)}
            onToggleSet={(setIndex) => onToggleSet(key, setIndex)}
            onAddSet={() => onAddSet(key)}
            onRemoveSet={() => onRemoveSet(key)}
            onChangeExercise={onChangeExercise && (() => onChangeExercise(key))}
            unreadable={unreadable}
            hideThumbnail
          />
        </View>
        <NeighbourCard
          exercise={exercises[shown + 1]}
          direction="next"
          onPress={() => onChangeActiveIndex(shown + 1)}
        />
      </SheetScroll>
    </StepInPlace>
  );
}

interface ExercisePictureProps {
  exercise: SessionExercise;
  name: string;
  place: string;
}

function ExercisePicture({ exercise, name, place }: ExercisePictureProps) {
  // With large letters the picture is smaller, to leave room for the fields of the first set.
  const hasLargeLetters = useHasLargeFont();
  const still = exercise.thumbnailUrl || exercise.thumbnail;
  // The still picture is below the animation: it is cached on the phone, while the animation may never load.
  const pictures = [...new Set([still, exercise.animationUrl].filter(Boolean))];
  const sign = <MuscleGroupIcon icon={bodyPartIcon(exercise.bodyPart)} size={96} />;
  return (
    <View
      className={cn("grow items-center justify-center", hasLargeLetters ? "min-h-120" : "min-h-200")}
      style={{ backgroundColor: pictures.length > 0 ? "white" : THUMBNAIL_PLACEHOLDER }}
    >
      {pictures.map((picture, index) => (
        <View key={picture} className="absolute inset-0">
          <AppImage src={picture} fill contentFit="contain" fallback={index === 0 && sign} />
        </View>
      ))}
      {pictures.length === 0 ? sign : null}
      <View className="absolute start-12 top-12 rounded-full bg-black/60 px-10 py-4">
        <Text
          // Where screen readers begin the exercise.
          accessibilityRole="header"
          accessibilityLabel={`${name}, ${place}`}
          tone="inherit"
          className="font-bold text-13 text-white"
          style={TABULAR_NUMS}
        >
          {place}
        </Text>
      </View>
    </View>
  );
}
