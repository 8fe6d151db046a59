import { isSameId } from "@/data/device/programs/stable-ids";
import { newLocalId } from "@/data/device/records";
import { type AllFields, allFields } from "@/domain/all-fields";
import { numberOrZero } from "@/domain/numbers";
import { recordsIn } from "@/domain/training/lists";
import {
  DEFAULT_SET_COUNT,
  defaultSetRows,
  definedValues,
  nextSetRow,
  renumberSets,
  type SetValues,
  setRowsOrLegacy,
  withNote,
} from "@/domain/training/planned-sets";
import type { Exercise, RoutineExercise, SetRow } from "@/domain/training/records";
import { envelope } from "./envelope";
import { changeRows, routineWithRow, rowsOf, withSortedRows } from "./stored-routines";

// The server's operations on a routine's exercise rows, their sets and supersets, implemented on the device.

const newRowId = () => newLocalId("routineExercise");
const withSetId = (set: SetRow): SetRow => ({ ...set, id: newLocalId("routineExerciseSet") });

const missingRow = () => new Error("Exercise row not found on this device");

/** Changes one row, or removes it for null; answers with the row as stored. */
async function changeRow(
  rowId: string,
  change: (row: RoutineExercise) => RoutineExercise | null,
): Promise<RoutineExercise> {
  const routine = await routineWithRow(rowId);
  if (!routine) throw missingRow();
  // The row may have got its server id while this waited for the mutex.
  const isIt = ({ id }: RoutineExercise) => isSameId(id, rowId);
  const saved = await changeRows(routine.id, (rows) => {
    if (!rows.some(isIt)) throw missingRow();
    return rows.flatMap((row) => (isIt(row) ? (change(row) ?? []) : row));
  });
  return rowsOf(saved).find(isIt) ?? {};
}

export interface NewRows {
  exerciseIds: readonly string[];
  /** The details of the exercises, for the rows to show. */
  exercises?: readonly Exercise[];
  setCount?: unknown;
  dayOfWeek?: number | null;
}

export async function addExercisesToRoutine(
  routineId: string,
  { exerciseIds, exercises, setCount, dayOfWeek = null }: NewRows,
) {
  const count = numberOrZero(setCount) || DEFAULT_SET_COUNT;
  const added = exerciseIds.map(
    (exerciseId): RoutineExercise => ({
      id: newRowId(),
      exerciseId,
      exercise: exercises?.find(({ id }) => id === exerciseId) ?? null,
      sets: count,
      reps: null,
      duration: null,
      restSeconds: null,
      notes: null,
      dayOfWeek,
      supersetGroupId: null,
      setRows: defaultSetRows(count).map(withSetId),
      local: true,
    }),
  );
  const routine = await changeRows(routineId, (rows) => {
    const first = Math.max(-1, ...rows.map(({ order }) => numberOrZero(order))) + 1;
    return [...rows, ...added.map((row, index) => ({ ...row, order: first + index }))];
  });
  const rows = rowsOf(routine);
  return envelope(rows.slice(rows.length - added.length));
}

export async function replaceRoutineExercises(
  routineId: string,
  { exercises }: { exercises: readonly RoutineExercise[] },
) {
  const routine = await changeRows(routineId, (rows) => {
    const known = new Map(
      rows.flatMap((row) => (row.exercise ? [[String(row.exerciseId), row.exercise]] : [])),
    );
    return exercises.map(
      (row, index): AllFields<RoutineExercise, "localId" | "bodyPart"> => ({
        id: newRowId(),
        exerciseId: String(row.exerciseId),
        exercise: row.exercise ?? known.get(String(row.exerciseId)) ?? null,
        sets: numberOrZero(row.sets) || DEFAULT_SET_COUNT,
        reps: row.reps ?? null,
        duration: row.duration ?? null,
        restSeconds: row.restSeconds ?? null,
        notes: row.notes ?? null,
        order: row.order ?? index,
        dayOfWeek: row.dayOfWeek ?? null,
        supersetGroupId: row.supersetGroupId ?? null,
        setRows: recordsIn(row.setRows).map((set) => (set.id ? set : withSetId(set))),
        local: true,
      }),
    );
  });
  return envelope(withSortedRows(routine));
}

export interface RowChanges {
  note?: string | null;
  restSeconds?: RoutineExercise["restSeconds"];
  order?: number;
  dayOfWeek?: number | null;
  exerciseId?: string;
  exercise?: Exercise | null;
}

const PLAIN_CHANGES = allFields<Exclude<keyof RowChanges, "note" | "exercise">>({
  restSeconds: true,
  order: true,
  dayOfWeek: true,
  exerciseId: true,
});

export async function updateRoutineExercise(rowId: string, changes: RowChanges) {
  const { note, exercise } = changes;
  const fields: RoutineExercise = {};
  for (const field of PLAIN_CHANGES) if (field in changes) Object.assign(fields, { [field]: changes[field] });
  const changed = await changeRow(rowId, (row) => ({
    ...row,
    ...fields,
    ...(note !== undefined && { notes: withNote(row.notes, note) }),
    ...(exercise && { exercise }),
  }));
  return envelope(changed);
}

/** Stores the whole order at once, so that a failure can't leave a mix of the old and the new one. */
export async function reorderRoutineExercises(routineId: string, rowIds: readonly string[]): Promise<null> {
  if (rowIds.length === 0) return null;
  await changeRows(routineId, (rows) => {
    if (rowIds.some((rowId) => !rows.some(({ id }) => isSameId(id, rowId)))) throw missingRow();
    return rows.map((row) => {
      const order = rowIds.findIndex((rowId) => isSameId(row.id, rowId));
      return order < 0 ? row : { ...row, order };
    });
  });
  return null;
}

export async function deleteRoutineExercise(rowId: string) {
  await changeRow(rowId, () => null);
  return envelope(null);
}

export interface SupersetChange {
  routineExerciseIds: readonly string[];
  /** An existing group to join. */
  groupId?: string | null;
  ungroup?: boolean;
}

export async function createSuperset({ routineExerciseIds, groupId, ungroup }: SupersetChange) {
  const ids = Array.isArray(routineExerciseIds) ? routineExerciseIds : [];
  if (ids.length === 0) throw new Error("A superset needs at least one exercise row");
  const routineIds = new Set<string>();
  for (const id of ids) {
    const routine = await routineWithRow(id);
    if (!routine) throw new Error("One or more exercise rows not found");
    routineIds.add(routine.id);
  }
  const [routineId = "", another] = routineIds;
  if (another) throw new Error("A superset cannot span two routines");
  if (!ungroup && !groupId && ids.length < 2) throw new Error("A superset needs at least two exercises");
  const supersetGroupId = ungroup ? null : (groupId ?? newLocalId("superset"));
  await changeRows(routineId, (rows) =>
    rows.map((row) => (ids.some((id) => isSameId(row.id, id)) ? { ...row, supersetGroupId } : row)),
  );
  return envelope({ supersetGroupId });
}

/** Adds a set. If the row's sets were planned as a list, they are stored one by one first. */
export async function addExerciseSet(rowId: string, values: SetValues = {}) {
  const row = await changeRow(rowId, (old) => {
    const isStored = recordsIn(old.setRows).length > 0;
    const sets = isStored ? setRowsOrLegacy(old) : setRowsOrLegacy(old).map(withSetId);
    const added = withSetId(nextSetRow(sets, values));
    return { ...old, sets: added.setNumber, setRows: [...sets, added] };
  });
  return envelope(row.setRows?.at(-1) ?? {});
}

const setIn = (row: RoutineExercise, setId: string): SetRow => {
  const set = recordsIn(row.setRows).find(({ id }) => isSameId(id, setId));
  if (!set) throw new Error("Set not found on this device");
  return set;
};

export async function updateExerciseSet(rowId: string, setId: string, values: SetValues) {
  const given = definedValues(values);
  const row = await changeRow(rowId, (old) => {
    const set = setIn(old, setId);
    return {
      ...old,
      setRows: recordsIn(old.setRows).map((one) => (one.id === set.id ? { ...one, ...given } : one)),
    };
  });
  return envelope(setIn(row, setId));
}

export async function deleteExerciseSet(rowId: string, setId: string) {
  const row = await changeRow(rowId, (old) => {
    const { id } = setIn(old, setId);
    const setRows = renumberSets(setRowsOrLegacy(old).filter((set) => set.id !== id));
    return { ...old, setRows, sets: Math.max(1, setRows.length) };
  });
  return envelope({ remaining: recordsIn(row.setRows).length });
}
