import { useRef, useState } from "react";
import { isBrowserOffline, isLostConnection } from "@/data/device/failure-kinds";
import type { Exercise } from "@/domain/training/records";
import { pickerPayload, toggleExpandAll, toggleExpanded } from "@/domain/training/routine-edits";
import { orderRowsWithSupersets } from "@/domain/training/superset-blocks";
import { nextSupersetAction, type SupersetStep } from "@/domain/training/superset-links";
import { useStableCallback } from "@/hooks/stable-callback";
import { isTempId, type PendingRow } from "@/hooks/training/routine-cache";
import {
  useAddRoutineExercises,
  useDeleteRoutineExercise,
  useReorderRoutineExercises,
  useSuperset,
  useUpdateRoutineExercise,
} from "@/hooks/training/routine-rows";
import { useAddSet, useDeleteSet, useUpdateSet } from "@/hooks/training/routine-sets";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import type { RowHandlers } from "./RoutineExerciseRow";
import { useOutcomes } from "./use-outcomes";
import { useStableIds } from "./use-stable-ids";

const TELL = { tellFailure: "app.library.error" } as const;

type Picker = { mode: "add" } | { mode: "replace"; rowId: string };

/** Edits the exercises of a routine, with optimistic updates. */
export function useRowChanges(routineId: string, rows: readonly PendingRow[]) {
  const { t } = useI18n();
  const stableIdOf = useStableIds(rows);
  const [expandedIds, setExpandedIds] = useState<string[]>([]);
  const [picker, setPicker] = useState<Picker | null>(null);
  const [supersetSeed, setSupersetSeed] = useState<string | null>(null);
  // Removed rows and sets. Text typed in others is saved at the latest when they unmount.
  const removed = useRef(new Set<string>());
  const outcomes = useOutcomes();
  const { note } = outcomes;

  const { mutateAsync: add, isPending: isAdding } = useAddRoutineExercises(TELL);
  const { mutateAsync: replace, isPending: isReplacing } = useUpdateRoutineExercise(routineId, {
    ...TELL,
    onSuccess: () => void toast.success(t("app.library.exercise.replaced")),
  });
  const { mutateAsync: update } = useUpdateRoutineExercise(routineId, TELL);
  const {
    mutateAsync: remove,
    isPending: isRemoving,
    variables: removingId,
  } = useDeleteRoutineExercise(routineId, {
    ...TELL,
    onSuccess: () => void toast.success(t("app.library.exercise.removed")),
    onError: (_, rowId) => void removed.current.delete(rowId),
  });
  const { mutateAsync: reorder } = useReorderRoutineExercises(routineId);
  const { mutateAsync: link } = useSuperset(routineId, {
    ...TELL,
    onSuccess: () => void toast.success(t("app.library.exercise.supersetSaved")),
    onError: () => setSupersetSeed(null),
  });
  const { mutateAsync: updateSet } = useUpdateSet(routineId, TELL);
  const { mutateAsync: addSet } = useAddSet(routineId, TELL);
  const { mutateAsync: deleteSet } = useDeleteSet(routineId, {
    ...TELL,
    onError: (_, { setId }) => void removed.current.delete(setId),
  });

  /**
   * The editor shows the exercises of a superset together, wherever they are stored. This stores that order for the
   * workout.
   */
  const storeOrder = async (shown: readonly PendingRow[]) => {
    const idsOf = (some: readonly PendingRow[]) =>
      some.flatMap(({ id }) => (id && !isTempId(id) && !removed.current.has(id) ? id : []));
    const order = idsOf(orderRowsWithSupersets(shown));
    if (order.join() !== idsOf(rows).join()) await reorder(order);
  };
  const group = ({ routineExerciseIds, ungroup }: SupersetStep) => {
    const supersetGroupId = ungroup ? null : "new";
    const next = rows.map((row) =>
      routineExerciseIds.includes(row.id ?? "") ? { ...row, supersetGroupId } : row,
    );
    void note(
      link({ routineExerciseIds, ungroup, after: storeOrder(next) }),
      `superset ${routineExerciseIds}`,
    );
  };

  // Stable, so that the rows, which are memoised, aren't all re-rendered whenever one of them changes.
  const superset = useStableCallback((rowId: string, alreadyGrouped: boolean) => {
    // The first row of a new superset may have been removed meanwhile.
    const seed = rows.some(({ id }) => id === supersetSeed) ? supersetSeed : null;
    const action = nextSupersetAction({ seed, rowId, alreadyGrouped });
    if (action.type === "seed") toast(t("app.library.exercise.supersetHint"));
    if (action.type !== "ungroup") setSupersetSeed(action.type === "seed" ? action.seed : null);
    if (action.type === "group" || action.type === "ungroup")
      group({
        routineExerciseIds: action.routineExerciseIds,
        ungroup: action.type === "ungroup" || undefined,
      });
  });
  const handlers: RowHandlers = {
    onToggle: (rowId) => setExpandedIds((ids) => toggleExpanded(ids, stableIdOf(rowId))),
    onUpdate: async (rowId, body) => {
      if (!removed.current.has(rowId))
        await note(update({ id: rowId, body }), `${rowId} ${Object.keys(body)}`);
    },
    onDelete: (rowId) => {
      removed.current.add(rowId);
      void note(remove(rowId), rowId);
    },
    isRemoved: (...ids) => ids.some((id) => removed.current.has(id)),
    onReplace: (rowId) => setPicker({ mode: "replace", rowId }),
    onSuperset: superset,
    onUpdateSet: async (rowId, setId, body) => {
      if (removed.current.has(rowId)) return;
      const change = updateSet({ routineExerciseId: rowId, setId, body });
      return note(change, `${setId} ${Object.keys(body)}`).then(
        () => true,
        (error) => (isBrowserOffline() || isLostConnection(error) ? null : false),
      );
    },
    onAddSet: (rowId) => void note(addSet({ routineExerciseId: rowId }), `${rowId} new set`),
    onDeleteSet: (rowId, setId) => {
      removed.current.add(setId);
      void note(deleteSet({ routineExerciseId: rowId, setId }), setId);
    },
  };

  const pick = (picked: Exercise[]) => {
    // Offline nothing can be sent: the picker stays open with its choice, for a retry.
    if (!isBrowserOffline()) setPicker(null);
    if (picker?.mode === "replace") {
      const { rowId, body } = pickerPayload({ picker, picked });
      void note(replace({ id: rowId, body }), `${rowId} exercise`);
    } else
      void note(
        add({ routineId, ...pickerPayload({ picker: { mode: "add" }, picked }).body }),
        "new exercises",
      );
  };

  const replacedId = picker?.mode === "replace" ? picker.rowId : null;
  return {
    handlers,
    /** Stays the same when the server gives a new row its id. */
    stableIdOf,
    isExpanded: ({ id }: PendingRow) => expandedIds.includes(stableIdOf(id)),
    toggleAll: () =>
      setExpandedIds((ids) => {
        const all = rows.map(({ id }) => ({ id: stableIdOf(id) }));
        return toggleExpandAll(
          ids.filter((open) => all.some(({ id }) => id === open)),
          all,
        );
      }),
    isAdding: picker?.mode === "add",
    replaced: rows.find(({ id }) => id === replacedId) ?? null,
    openPicker: () => setPicker({ mode: "add" }),
    closePicker: () => setPicker(null),
    pick,
    isPicking: isAdding || isReplacing,
    ...outcomes,
    /** Resolves to false if it fails. */
    storeOrder: useStableCallback(() =>
      storeOrder(rows).then(
        () => true,
        () => false,
      ),
    ),
    removingId: isRemoving ? removingId : null,
    /** For a deleted routine: sends no more changes of its rows. */
    forgetAll: () => {
      for (const { id } of rows) if (id) removed.current.add(id);
    },
  };
}
