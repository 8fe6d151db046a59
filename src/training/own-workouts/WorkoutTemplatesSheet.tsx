import { View } from "react-native";
import { asArray } from "@/domain/replies";
import { clientCanManageWorkoutRoutine, clientOwnedRoutines } from "@/domain/training/active-plan";
import type { Routine } from "@/domain/training/records";
import { routineCounts } from "@/domain/training/row-summary";
import { workoutSummaryLine } from "@/domain/training/workout-format";
import { useCurrentUser } from "@/hooks/me";
import { useQueryStatus } from "@/hooks/query-status";
import { useOwnPrograms, useOwnWorkouts } from "@/hooks/training/own-plans";
import { useRoutineStart } from "@/hooks/training/routine-start";
import { useDeleteRoutine } from "@/hooks/training/routines";
import { bidiIsolated } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { CircularProgress } from "@/ui/CircularProgress";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { RowName } from "@/ui/row-name";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";

export interface WorkoutTemplatesSheetProps {
  open: boolean;
  onClose: () => void;
  hasCoach?: boolean;
  onEdit: (routine: Routine) => void;
  /** Called with the refetched workout and its exercises. */
  onOpenWorkout: (routine: Routine) => void;
}

/** The workouts that a client has created or was given. A tap starts one. */
export const WorkoutTemplatesSheet = (props: WorkoutTemplatesSheetProps) => (
  <Sheet tall open={props.open} onClose={props.onClose}>
    <WorkoutTemplates {...props} />
  </Sheet>
);

function WorkoutTemplates({
  open,
  onClose,
  hasCoach = false,
  onEdit,
  onOpenWorkout,
}: WorkoutTemplatesSheetProps) {
  const { t, locale } = useI18n();
  const viewerId = useCurrentUser()?.id;
  const list = useOwnWorkouts(undefined, { enabled: open });
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ list });
  const routines = clientOwnedRoutines(asArray(list.data), viewerId);
  const programs = asArray(useOwnPrograms({ enabled: open }).data);
  const { start, startingId } = useRoutineStart(onOpenWorkout);
  const { opened: workoutToDelete, open: askToDelete, close: closeQuestion } = useDisclosure<Routine>();
  const { mutate: remove, isPending: isDeleting } = useDeleteRoutine({
    tellFailure: "app.workout.deleteError",
    onSuccess: () => void toast.success(t("app.workout.deletedToast")),
  });
  const nameOf = (routine: Routine | null) => tField(routine?.name, locale) || t("app.workout.defaultName");

  // The days of a program are workouts too, and each program has a "Day 1".
  const aboutOf = (routine: Routine) => {
    const program = routine.programId ? programs.find(({ id }) => id === routine.programId) : null;
    const title = tField(program?.title, locale);
    const { exerciseCount, setCount } = routineCounts(routine);
    // No line ends between a number and what it counts.
    const counts = workoutSummaryLine(exerciseCount, setCount, t).replace(/(\d) /g, "$1\u00a0");
    return [title && bidiIsolated(title), counts].filter(Boolean).join(" · ");
  };

  const workouts = () => {
    if (isFailed) return <LoadFailed text={t("app.library.error")} onRetry={retry} retrying={isRetrying} />;
    if (isUnknown) return <CircularProgress size="large" className="py-40" />;
    if (routines.length === 0)
      return (
        <Text tone="secondary" className="py-24 text-center">
          {t(hasCoach ? "app.workout.templatesCoachedEmpty" : "app.workout.templatesEmpty")}
        </Text>
      );
    return routines.map((routine) => (
      <WorkoutRow
        key={routine.id}
        name={nameOf(routine)}
        summary={aboutOf(routine)}
        isStarting={startingId === routine.id}
        isDeleting={isDeleting}
        onOpen={() => start(routine)}
        manage={
          clientCanManageWorkoutRoutine(routine, viewerId, hasCoach)
            ? { onEdit: () => onEdit(routine), onDelete: () => askToDelete(routine) }
            : null
        }
      />
    ));
  };

  return (
    <>
      <SheetHead title={t("app.workout.templatesTitle")} onClose={onClose} />
      <Text variant="body-sm" tone="secondary" className="pb-16 text-center">
        {t(hasCoach ? "app.workout.templatesCoachedHint" : "app.workout.templatesPickHint")}
      </Text>
      <View className="gap-12">{workouts()}</View>
      <ConfirmDialog
        open={workoutToDelete !== null}
        destructive
        title={t("app.workout.deleteConfirmTitle")}
        body={t("app.workout.deleteConfirmBody", { workoutName: nameOf(workoutToDelete) })}
        cancelLabel={t("cancel")}
        confirmLabel={t("delete")}
        busy={isDeleting}
        onCancel={closeQuestion}
        onConfirm={() =>
          workoutToDelete?.id && !isDeleting && remove(workoutToDelete.id, { onSuccess: closeQuestion })
        }
      />
    </>
  );
}

interface WorkoutRowProps {
  name: string;
  summary: string;
  isStarting: boolean;
  isDeleting: boolean;
  onOpen: () => void;
  /** For those who may change the workout. */
  manage: { onEdit: () => void; onDelete: () => void } | null;
}

function WorkoutRow({ name, summary, isStarting, isDeleting, onOpen, manage }: WorkoutRowProps) {
  const { t } = useI18n();
  return (
    <View className="flex-row items-center rounded-12 bg-m-action pe-8">
      <Pressable pressScale="none" onPress={onOpen} className="min-w-0 flex-1 gap-2 py-12 ps-16 pe-8">
        <Text numberOfLines={1} className="font-semibold text-16">
          {name}
        </Text>
        <Text variant="body-sm" tone="secondary">
          {summary}
        </Text>
      </Pressable>
      {isStarting ? <CircularProgress className="px-8" /> : null}
      <RowName value={name}>
        {manage ? (
          <>
            <IconButton
              n="ph-pencil-simple"
              accessibilityLabel={t("app.workout.edit")}
              onPress={manage.onEdit}
            />
            <IconButton
              n="ph-trash"
              iconClassName="text-m-error"
              accessibilityLabel={t("delete")}
              disabled={isDeleting}
              onPress={manage.onDelete}
            />
          </>
        ) : (
          <IconButton n="ph-dots-three" accessibilityLabel={t("app.workout.more")} onPress={onOpen} />
        )}
      </RowName>
    </View>
  );
}
