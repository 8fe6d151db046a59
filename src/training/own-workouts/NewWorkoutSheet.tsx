import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { unwrap } from "@/domain/replies";
import { ownWorkoutPayload, withNeededDays } from "@/domain/training/own-workout";
import type { Routine } from "@/domain/training/records";
import { clampDaysPerWeek, type TrainingFormExercise } from "@/domain/training/training-form";
import { dayWithUnreadableWeight } from "@/domain/training/typed-weights";
import { useMe } from "@/hooks/me";
import { useReplaceRoutineExercises, useRoutine, useSaveRoutine } from "@/hooks/training/routines";
import { useTrainingPlanForm } from "@/hooks/training/training-plan-form";
import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import { ExercisePickerSheet } from "./ExercisePickerSheet";
import { GenerateWorkoutSheet } from "./GenerateWorkoutSheet";
import { TrainingPlanForm } from "./TrainingPlanForm";

export interface NewWorkoutSheetProps {
  open: boolean;
  onClose: () => void;
  /** Missing for a new workout. */
  routineId?: string | null;
  onSaved: (saved: { id: string; name: string; exercises: TrainingFormExercise[] }) => void;
}

/** Edits one of a client's own workouts: its days, exercises, sets and rests. */
export function NewWorkoutSheet({ routineId, ...props }: NewWorkoutSheetProps) {
  // While the sheet closes, `routineId` may be cleared already.
  const { shown, opening } = useRetainedValue(props.open && (routineId || NEW_WORKOUT));
  const id = shown === NEW_WORKOUT ? null : shown;
  return shown && <WorkoutEditor key={`${opening} ${shown}`} routineId={id} {...props} />;
}

const NEW_WORKOUT = "a new workout";

/** Saving replaces the whole list, so the form must not start from cached data. */
const ALWAYS_REFETCH = { staleTime: 0, refetchOnMount: "always", networkMode: "always" } as const;

function useFreshRoutine(routineId: string | null | undefined) {
  const query = useRoutine(routineId, ALWAYS_REFETCH);
  const [routine, setRoutine] = useState<Routine | null>(null);
  const latest = unwrap(query.data);
  const isFresh = query.isFetchedAfterMount && query.isSuccess && !query.isFetching;
  if (!routine && isFresh && latest) setRoutine(latest);
  return { routine, query };
}

function WorkoutEditor({ open, onClose, routineId, onSaved }: NewWorkoutSheetProps) {
  const { t, locale } = useI18n();
  const { routine, query } = useFreshRoutine(routineId);
  const plan = useTrainingPlanForm({
    open: true,
    routineId,
    routine: routine && withNeededDays(routine),
    locale,
    defaultIsTemplate: false,
  });
  const me = unwrap(useMe({ enabled: open }).data);
  const { mutateAsync: saveDetails, isPending: isSavingDetails } = useSaveRoutine();
  const { mutateAsync: saveExercises, isPending: isSavingExercises } = useReplaceRoutineExercises();
  const busy = isSavingDetails || isSavingExercises;
  const [picking, setPicking] = useState<"add" | "generate" | { rowId: string } | null>(null);
  const replaced = picking !== null && typeof picking === "object" ? picking.rowId : null;

  const save = async () => {
    if (busy || !plan.canSave) return;
    const unreadable = dayWithUnreadableWeight(plan.form);
    if (unreadable !== null) return plan.setActiveDay(unreadable);
    const { details, exercises } = ownWorkoutPayload(plan.form, routine);
    // A program's day keeps its owner.
    const isOwn = me?.id && !routine?.programId;
    const body = { ...details, ...(isOwn && { assignedToId: me.id, isTemplate: false }) };
    try {
      const saved = unwrap(await saveDetails({ id: plan.form.id, body }));
      const id = plan.form.id ?? saved?.id;
      if (!id) throw new Error(t("app.workout.saveError"));
      await saveExercises({ routineId: id, exercises });
      toast.success(t("app.workout.savedToast"));
      onSaved({ id, name: plan.form.name, exercises: plan.form.exercises });
      onClose();
    } catch (error) {
      toast.error(failureText(error, t("app.workout.saveError")));
    }
  };

  // A program's day has one tab, which bears the day's name in the program.
  const isNamedAsDay = Boolean(routine?.programId) && clampDaysPerWeek(plan.form.daysPerWeek) === 1;
  const renameProgramDay = (_: number, name: string) => {
    if (name.trim()) plan.updateMeta("name", name);
  };

  const isLoaded = !routineId || routine !== null;
  return (
    <>
      <Sheet open={open} onClose={onClose} locked={busy} tall scrollable={false}>
        <SheetHead
          title={t("app.workout.edit")}
          onClose={onClose}
          isUnsaved={plan.isEdited && !busy}
          disabled={busy}
        />
        {isLoaded ? (
          <TrainingPlanForm
            form={isNamedAsDay ? { ...plan.form, sessionNames: [plan.form.name] } : plan.form}
            activeDay={plan.activeDay}
            activeRows={plan.activeRows}
            onActiveDayChange={plan.setActiveDay}
            onUpdateMeta={plan.updateMeta}
            onRenameDay={isNamedAsDay ? renameProgramDay : plan.renameDay}
            // Not for a program's day: starting it would leave out further days.
            onAddDay={routine?.programId ? undefined : plan.addDay}
            onRemoveDay={plan.removeDay}
            onUpdateRow={plan.updateRow}
            onRemoveRow={plan.removeRow}
            onAddSet={plan.addSet}
            onUpdateSet={plan.updateSet}
            onRemoveSet={plan.removeSet}
            onChangeExercise={(rowId) => !busy && setPicking({ rowId })}
            onAddExercise={() => !busy && setPicking("add")}
            onGenerateAi={busy ? undefined : () => setPicking("generate")}
            hideMeta
            layout="single"
            finishLabel={t(busy ? "loading" : "save")}
            finishDisabled={busy || !plan.canSave}
            onFinish={save}
          />
        ) : query.isError ? (
          <LoadFailed text={t("app.library.error")} onRetry={() => query.refetch({ cancelRefetch: false })} />
        ) : (
          <Text tone="secondary">{t("loading")}</Text>
        )}
        {busy ? (
          <View className="absolute inset-0 items-center justify-center bg-m-paper/80">
            <CircularProgress />
          </View>
        ) : null}
      </Sheet>
      <ExercisePickerSheet
        open={open && !busy && (picking === "add" || replaced !== null)}
        title={t(replaced ? "plans.changeExercise" : "app.workout.libraryTitle")}
        defaultBodyPart={plan.form.exercises.find((row) => row.localId === replaced)?.bodyPart || null}
        onPickMany={replaced ? undefined : plan.addExercises}
        onPick={replaced ? (exercise) => plan.replaceExercise(replaced, exercise) : undefined}
        onClose={() => setPicking(null)}
      />
      <GenerateWorkoutSheet
        open={open && !busy && picking === "generate"}
        existingCount={plan.exerciseCount}
        onAdd={(picked, { replace, sets }) =>
          (replace ? plan.replaceAllExercises : plan.addExercises)(picked, sets)
        }
        onClose={() => setPicking(null)}
      />
    </>
  );
}
