import { useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { isLostConnection } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { stableIdOf } from "@/data/device/programs/stable-ids";
import { queryKeys } from "@/data/server/query-keys";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import type { Exercise, Routine } from "@/domain/training/records";
import { pickerPayload } from "@/domain/training/routine-edits";
import { type SupersetStep, supersetLinkPlan } from "@/domain/training/superset-links";
import { useQueryStatus } from "@/hooks/query-status";
import { isTempId } from "@/hooks/training/routine-cache";
import {
  useAddRoutineExercises,
  useDeleteRoutineExercise,
  useReorderRoutineExercises,
  useSuperset,
  useUpdateRoutineExercise,
} from "@/hooks/training/routine-rows";
import { useSavePlannedSets } from "@/hooks/training/routine-sets";
import { useCloneRoutine, useDeleteRoutine, useRoutine, useSaveRoutine } from "@/hooks/training/routines";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { refresh } from "@/sync/cache/refresh";
import { toast } from "@/ui/notices/toast";
import type { EditedRow } from "./ExerciseRow";
import type { ChangedSets } from "./ExerciseSetsSheet";

/** By their first ids: a row keeps its id, and what is open over it, when the server assigns another one. */
const rowsOf = (reply: Reply<Routine>): EditedRow[] =>
  asArray(unwrap(reply)?.exercises).map((row) => ({ ...row, id: stableIdOf(row.id) }));

/** A program's day as it is stored, with the functions that change it. Each change is sent at once. */
export function useDayChanges(programId: string, dayId: string) {
  const { t } = useI18n();
  const client = useQueryClient();
  const routine = useRoutine(dayId);
  const queryStatus = useQueryStatus({ routine });
  const rows = rowsOf(routine.data);

  const { mutateAsync: save } = useSaveRoutine();
  const { mutateAsync: clone } = useCloneRoutine();
  const { mutateAsync: removeDay } = useDeleteRoutine();
  const { mutateAsync: add } = useAddRoutineExercises();
  const { mutateAsync: update } = useUpdateRoutineExercise(dayId);
  const { mutateAsync: removeRow } = useDeleteRoutineExercise(dayId);
  const { mutateAsync: saveSets } = useSavePlannedSets(dayId);
  const { mutateAsync: link } = useSuperset(dayId);
  const { mutateAsync: reorder, isPending: isReordering } = useReorderRoutineExercises(dayId, {
    tellFailure: "mobile.dayEditor.orderFailed",
  });

  const refetchProgram = () => refresh(client, [queryKeys.program(programId)]);
  const isRunning = useRef(false);
  const [isBusy, setIsBusy] = useState(false);

  /**
   * Runs a change, and resolves to whether it succeeded; with `waits`, only after the program was refetched. While
   * another change is running, it does nothing and resolves to false.
   */
  const run = async (
    change: () => Promise<unknown>,
    { done, waits }: { done?: TextKey; waits?: boolean } = {},
  ): Promise<boolean> => {
    if (isRunning.current) return false;
    isRunning.current = true;
    setIsBusy(true);
    try {
      await change();
      const refetched = refetchProgram();
      if (waits) await refetched;
      if (done) toast.success(t(done));
      return true;
    } catch (error) {
      // It may have succeeded, in part or with a lost response.
      void refresh(client, [queryKeys.program(programId), queryKeys.routine(dayId)]);
      toast.error(failureText(error, t("app.library.error")));
      return false;
    } finally {
      isRunning.current = false;
      setIsBusy(false);
    }
  };

  /**
   * The same for exercises from the picker: also true if only the response may be lost, so that the picker closes and
   * they aren't added twice.
   */
  const runOnce = async (change: () => Promise<unknown>, done?: TextKey): Promise<boolean> => {
    let isLost = false;
    const sending = () =>
      change().catch((error) => {
        isLost = isLostConnection(error);
        throw error;
      });
    return (await run(sending, { done })) || isLost;
  };

  /**
   * The requests that link a row with the next one, or unlink them. They need the server's ids: if rows or their
   * supersets are new, the refetch may be pending or have failed.
   */
  const linkPlanOf = async (rowId: string): Promise<SupersetStep[]> => {
    const planIn = (known: readonly EditedRow[]) =>
      supersetLinkPlan(
        known,
        known.findIndex(({ id }) => id === rowId),
      );
    const plan = planIn(rows);
    const areIdsKnown = !plan.some((step) => [step.groupId, ...step.routineExerciseIds].some(isTempId));
    return areIdsKnown ? plan : planIn(rowsOf((await routine.refetch({ throwOnError: true })).data));
  };

  return {
    routine: unwrap(routine.data),
    rows,
    queryStatus,
    isBusy,
    canReorder:
      !isBusy && !isReordering && rows.length > 1 && !rows.some(({ id, pending }) => pending || isTempId(id)),

    rename: (name: string) => run(() => save({ id: dayId, body: { name } })),
    /** Resolves to the copy's id once the program has been refetched. */
    duplicate: async (name: string): Promise<string | null> => {
      let copy: Routine | null = null;
      const change = async () => {
        copy = unwrap(await clone({ id: dayId, body: { name }, programId }));
      };
      await run(change, { done: "mobile.dayEditor.dayDuplicated", waits: true });
      return (copy as Routine | null)?.id ?? null;
    },
    remove: () => run(() => removeDay(dayId), { done: "mobile.dayEditor.dayDeleted" }),

    addExercises: (picked: Exercise[]) => {
      const { body } = pickerPayload({ picker: { mode: "add" }, picked });
      return runOnce(() => add({ routineId: dayId, ...body }));
    },
    replaceExercise: ({ id: rowId = "" }: EditedRow, picked: Exercise) => {
      const { body } = pickerPayload({ picker: { mode: "replace", rowId }, picked });
      return runOnce(() => update({ id: rowId, body }), "app.library.exercise.replaced");
    },
    removeExercise: ({ id = "" }: EditedRow) =>
      run(() => removeRow(id), { done: "app.library.exercise.removed" }),
    saveSets: ({ id = "" }: EditedRow, { restSeconds, setCount, reps }: ChangedSets) =>
      run(
        async () => {
          const sets = Array.from({ length: setCount ?? 0 }, () => ({ reps }));
          const parts = [
            restSeconds !== undefined && update({ id, body: { restSeconds } }),
            setCount !== undefined && saveSets({ routineExerciseId: id, sets }),
          ];
          // Waits for both requests even if one fails, so that neither is still in flight during a retry.
          await Promise.allSettled(parts);
          await Promise.all(parts);
        },
        { done: "app.library.routine.saved" },
      ),
    toggleSuperset: (rowId: string) =>
      run(async () => {
        for (const step of await linkPlanOf(rowId)) await link(step);
        await refresh(client, [queryKeys.routine(dayId)]);
      }),
    reorder: (ids: string[]) => reorder(ids),
  };
}
