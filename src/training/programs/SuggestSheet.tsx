import { useState } from "react";
import { View } from "react-native";
import { asArray } from "@/domain/replies";
import { exerciseName } from "@/domain/training/exercise-name";
import { bodyPartLabel, equipmentLabel } from "@/domain/training/exercise-taxonomy";
import { DEFAULT_REPS, DEFAULT_SET_COUNT } from "@/domain/training/planned-sets";
import type { Exercise } from "@/domain/training/records";
import { suggestedExercises, weekdayToExtend, workoutToExtend } from "@/domain/training/suggestions";
import { useCurrentUser } from "@/hooks/me";
import { useQueryStatus } from "@/hooks/query-status";
import { useExercises } from "@/hooks/training/exercises";
import { useOwnWorkouts } from "@/hooks/training/own-plans";
import { useAddRoutineExercises } from "@/hooks/training/routine-rows";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/forms/Chip";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { ExerciseImage } from "../library/ExerciseImage";

interface SuggestSheetProps {
  open: boolean;
  onClose: () => void;
  hasCoach?: boolean;
}

const WORKOUTS = { limit: 20 };
const ANY = { limit: 40, fields: "summary" } as const;
const SHOULDERS = { ...ANY, bodyPart: ["shoulders"] };

const withId = (ids: ReadonlySet<string>, id: string): ReadonlySet<string> => new Set([...ids, id]);

/** Exercises that a client's workout doesn't hold yet, to be added or turned down. */
export function SuggestSheet({ open, onClose, hasCoach = false }: SuggestSheetProps) {
  const { t, locale } = useI18n();
  const [added, setAdded] = useState<ReadonlySet<string>>(new Set());
  const [dismissed, setDismissed] = useState<ReadonlySet<string>>(new Set());
  const userId = useCurrentUser()?.id;
  const routines = useOwnWorkouts(WORKOUTS, { enabled: open });
  const shoulders = useExercises(SHOULDERS, { enabled: open });
  const hasNoShoulders = !shoulders.isPending && asArray(shoulders.data).length === 0;
  const any = useExercises(ANY, { enabled: open && hasNoShoulders });
  const pool = hasNoShoulders ? any : shoulders;
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ routines, pool });

  const workout = workoutToExtend(asArray(routines.data), userId);
  const suggestions = suggestedExercises(asArray(pool.data), workout, dismissed);
  const isOwn = [workout?.createdById, workout?.assignedToId].some((id) => Boolean(id) && id === userId);
  const routineId = !hasCoach && isOwn ? workout?.id : null;
  const nameOf = (exercise: Exercise) => exerciseName(exercise, locale) || t("app.fitness.exerciseFallback");

  const { mutate, isPending } = useAddRoutineExercises();
  const add = (exercise: Exercise & { id: string }) => {
    const description = nameOf(exercise);
    const mark = () => setAdded((ids) => withId(ids, exercise.id));
    // A coach's plan isn't changed here: the client only notes what to do today.
    if (!workout || !routineId) {
      mark();
      toast.success(t("app.suggestSheet.addedToast"), { description });
      return;
    }
    mutate(
      {
        routineId,
        exerciseIds: [exercise.id],
        exercises: [exercise],
        dayOfWeek: weekdayToExtend(workout, new Date(now())),
      },
      {
        onSuccess: () => {
          mark();
          toast.success(t("app.suggestSheet.addedToPlan"), { description });
        },
        onError: () => toast.error(t("app.suggestSheet.addError"), { description }),
      },
    );
  };
  const dismiss = (exercise: Exercise & { id: string }) => {
    setDismissed((ids) => withId(ids, exercise.id));
    const description = t("app.suggestSheet.dismissedDesc", { name: nameOf(exercise) });
    toast.info(t("app.suggestSheet.dismissedToast"), { description });
  };

  const list = () => {
    if (isFailed) return <LoadFailed text={t("app.library.error")} onRetry={retry} retrying={isRetrying} />;
    if (isUnknown)
      return (
        <Text tone="secondary" className="py-24 text-center">
          {t("loading")}
        </Text>
      );
    if (suggestions.length === 0)
      return (
        <View className="items-center gap-8 py-24">
          <Icon n="ph-check-circle" s={32} className="text-m-muted" />
          <Text tone="secondary">{t("app.suggestSheet.empty")}</Text>
        </View>
      );
    return suggestions.map((exercise) => (
      <Suggestion
        key={exercise.id}
        exercise={exercise}
        name={nameOf(exercise)}
        isAdded={added.has(exercise.id)}
        isAdding={isPending}
        onAdd={() => add(exercise)}
        onDismiss={() => dismiss(exercise)}
      />
    ));
  };

  return (
    <Sheet tall open={open} onClose={onClose}>
      <SheetHead title={t("app.suggestSheet.title")} onClose={onClose} />
      <Text variant="body-sm" tone="secondary" className="pb-16">
        {t("app.suggestSheet.intro")}
      </Text>
      <View className="gap-12">{list()}</View>
    </Sheet>
  );
}

interface SuggestionProps {
  exercise: Exercise;
  name: string;
  isAdded: boolean;
  /** One exercise is added at a time. */
  isAdding: boolean;
  onAdd: () => void;
  onDismiss: () => void;
}

function Suggestion({ exercise, name, isAdded, isAdding, onAdd, onDismiss }: SuggestionProps) {
  const { t } = useI18n();
  const { bodyPart, equipment } = exercise;
  const about = [bodyPart && bodyPartLabel(t, bodyPart), equipment && equipmentLabel(t, equipment)];
  return (
    <View className="flex-row items-center gap-10 rounded-12 bg-m-action p-12">
      <View className="overflow-hidden rounded-8">
        <ExerciseImage exercise={exercise} size={44} rounded={false} />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-semibold text-15">
          {name}
        </Text>
        <Text variant="caption" tone="secondary" numberOfLines={1} className="capitalize">
          {about.filter(Boolean).join(" · ")}
        </Text>
        <Text variant="caption" tone="secondary">
          {t("app.suggestSheet.defaultDetail", { sets: DEFAULT_SET_COUNT, reps: DEFAULT_REPS })}
        </Text>
      </View>
      {isAdded ? (
        <Chip
          size="small"
          color="primary"
          icon="ph-check-circle"
          label={t("app.suggestSheet.added")}
          className="self-center"
        />
      ) : (
        <Button size="small" variant="contained" disabled={isAdding} onPress={onAdd}>
          {t("app.suggestSheet.add")}
        </Button>
      )}
      <IconButton
        n="ph-x"
        size={32}
        isAlone
        accessibilityLabel={t("app.suggestSheet.dismiss")}
        onPress={onDismiss}
      />
    </View>
  );
}
