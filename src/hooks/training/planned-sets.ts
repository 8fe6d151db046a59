import { isGenuineNetworkError } from "@/data/device/failure-kinds";
import { nullIfNotFound } from "@/data/device/programs/server-programs";
import { isSameId } from "@/data/device/programs/stable-ids";
import { serially } from "@/data/serially";
import { asArray, unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import {
  definedValues,
  isListSetId,
  nextSetRow,
  type SetValues,
  setRowsOrLegacy,
} from "@/domain/training/planned-sets";
import type { RoutineExercise, SetRow } from "@/domain/training/records";
import { translateOutsideReact } from "@/i18n/locale";
import { programRepository } from "./program-repository";
import { isTempId } from "./routine-cache";

// Sets are planned one by one, or as a list with the whole routine. Those of a list have no ids on the server: screens
// show them with temporary ones, and their first edit stores them one by one.

const inTurn = <Answer>(rowId: string, job: () => Promise<Answer>): Promise<Answer> =>
  serially(`sets of ${rowId}`, job);

async function readRow(routineId: string, rowId: string): Promise<RoutineExercise> {
  const routine = unwrap(await programRepository.getRoutine(routineId));
  const row = asArray(routine?.exercises).find(({ id }) => isSameId(id, rowId));
  if (!row) throw new Error(translateOutsideReact("app.library.error"));
  return row;
}

/** Updates a stored set, unless it already has the wanted values. */
async function withValues(rowId: string, stored: SetRow, wanted: SetValues): Promise<SetRow> {
  const values = definedValues(wanted);
  const isSame = Object.entries(values).every(
    ([field, value]) => String(value ?? "") === String(stored[field as keyof SetValues] ?? ""),
  );
  if (isSame || !stored.id) return stored;
  await programRepository.updateExerciseSet(rowId, stored.id, values);
  return { ...stored, ...values };
}

// Maps temporary ids to stored ones, since a screen may still hold the former.
const storedIds = new Map<string, string>();

function noteIds(shown: readonly SetRow[], stored: readonly SetRow[]): void {
  for (const [index, { id }] of shown.entries()) {
    const storedId = stored[index]?.id;
    if (id && storedId && id !== storedId && !storedIds.has(id)) storedIds.set(id, storedId);
  }
}

/** The sets of a row as they were planned with the routine, whatever has been stored since. */
const listedSets = (row: RoutineExercise): SetRow[] => setRowsOrLegacy({ ...row, setRows: null });

const storedSets = (row: RoutineExercise): SetRow[] =>
  recordsIn(row.setRows).length > 0 ? setRowsOrLegacy(row) : [];

/** Updates, adds and deletes until the row has these sets. A retry needs the `row` fetched anew. */
async function store(
  routineId: string,
  row: RoutineExercise,
  wanted: readonly SetValues[],
): Promise<SetRow[]> {
  const rowId = row.id ?? "";
  let stored = storedSets(row);
  if (stored.length === 0 && wanted[0]) {
    await programRepository.addExerciseSet(rowId, definedValues(wanted[0]));
    // With the first set, the server may have stored the planned ones as well.
    stored = storedSets(await readRow(routineId, rowId));
  }
  const changes = wanted
    .slice(0, stored.length)
    .map((set, index) => withValues(rowId, stored[index] ?? {}, set));
  // Waits for all, even if one fails: a request still in flight could arrive after those of the retry.
  await Promise.allSettled(changes);
  const result = await Promise.all(changes);
  // One by one, since sets are numbered as they arrive.
  for (const set of wanted.slice(stored.length)) {
    const added = unwrap(await programRepository.addExerciseSet(rowId, definedValues(set))) ?? {};
    result.push(await withValues(rowId, added, set));
  }
  for (const { id } of stored.slice(wanted.length).reverse())
    if (id) await nullIfNotFound(programRepository.deleteExerciseSet(rowId, id));
  noteIds(listedSets(row), result);
  return result;
}

/** Saves the planned sets of a row as a whole. Values that a set doesn't name stay as they are. */
export const savePlannedSets = (
  routineId: string,
  rowId: string,
  sets: readonly SetValues[],
): Promise<SetRow[]> => inTurn(rowId, async () => store(routineId, await readRow(routineId, rowId), sets));

/** Deletes a row after the changes in flight to its sets. */
export const deletePlannedRow = (rowId: string): Promise<unknown> =>
  inTurn(rowId, () => programRepository.deleteRoutineExercise(rowId));

/** Finds a set by its id, or by the temporary one that it had on the screen. */
export const matchesSetId =
  (setId: string) =>
  ({ id }: SetRow): boolean =>
    id !== undefined && [setId, storedIds.get(setId)].some((one) => isSameId(one, id));

const isStored = (id: string): boolean => storedIds.has(id) || !(isTempId(id) || isListSetId(id));

/** Whether sets that a screen shows still have to be stored one by one. */
export const areUnstored = (sets: readonly SetRow[]): boolean =>
  sets.some(({ id = "" }) => isListSetId(id) && !isStored(id));

/** The result of changing one set. Includes all sets of the row if others were stored or found with it. */
export interface SavedSet {
  data: SetRow | null;
  setRows?: SetRow[];
}

async function editList(
  routineId: string,
  rowId: string,
  change: (sets: SetRow[]) => SetRow[],
): Promise<SetRow[]> {
  const row = await readRow(routineId, rowId);
  const sets = setRowsOrLegacy(row);
  // They may have been stored since the screen fetched them.
  noteIds(listedSets(row), sets);
  const wanted = change(sets);
  const stored = await store(routineId, row, wanted);
  noteIds(wanted, stored);
  return stored;
}

interface PlannedSetOf {
  routineId: string | null | undefined;
  rowId: string;
  setId: string;
}

/** Rows that may have a new set whose response got lost. */
const rowsWithLostSet = new Set<string>();

/** All sets of such a row, and the one that isn't shown yet: a retry means that one, and adds no other. */
async function findLostSet(
  routineId: string,
  rowId: string,
  shown: readonly SetRow[],
): Promise<{ lost: SetRow | undefined; setRows: SetRow[] }> {
  const row = await readRow(routineId, rowId);
  const setRows = setRowsOrLegacy(row);
  noteIds(listedSets(row), setRows);
  rowsWithLostSet.delete(rowId);
  return { lost: setRows.find((set) => !shown.some(({ id = "" }) => matchesSetId(id)(set))), setRows };
}

/** Adds a set that the screen knows by a temporary id, to those that it has `shown`. */
export const addPlannedSet = (
  { routineId, rowId, setId }: PlannedSetOf,
  values: SetValues,
  shown: readonly SetRow[],
): Promise<SavedSet> =>
  inTurn(rowId, async () => {
    if (routineId && rowsWithLostSet.has(rowId)) {
      const { lost, setRows } = await findLostSet(routineId, rowId, shown);
      if (lost) {
        noteIds([{ id: setId }], [lost]);
        const data = await withValues(rowId, lost, values);
        return { data, setRows: setRows.map((set) => (set === lost ? data : set)) };
      }
    }
    try {
      if (routineId && areUnstored(shown)) {
        const added = (sets: SetRow[]) => [...sets, { ...nextSetRow(sets, values), id: setId }];
        const setRows = await editList(routineId, rowId, added);
        return { data: setRows.at(-1) ?? null, setRows };
      }
      const data = unwrap(await programRepository.addExerciseSet(rowId, values));
      if (data) noteIds([{ id: setId }], [data]);
      return { data };
    } catch (error) {
      if (isGenuineNetworkError(error)) rowsWithLostSet.add(rowId);
      throw error;
    }
  });

/** Updates a set, or deletes it if `values` is null. */
export const changePlannedSet = (
  { routineId, rowId, setId }: PlannedSetOf,
  values: SetValues | null,
): Promise<SavedSet> =>
  inTurn(rowId, async () => {
    let setRows: SetRow[] | undefined;
    if (routineId && !isStored(setId)) {
      setRows = await editList(routineId, rowId, (sets) => {
        if (!sets.some(matchesSetId(setId))) throw new Error(translateOutsideReact("app.library.error"));
        // Also stores a set that is to be deleted: without it, the others would get the ids of their neighbours.
        return sets.map((set) => (matchesSetId(setId)(set) ? { ...set, ...values } : set));
      });
      if (values) return { data: setRows.find(matchesSetId(setId)) ?? null, setRows };
    }
    const id = storedIds.get(setId) ?? setId;
    if (values) return { data: unwrap(await programRepository.updateExerciseSet(rowId, id, values)) };
    await programRepository.deleteExerciseSet(rowId, id);
    return { data: null, setRows: setRows?.filter((set) => !isSameId(set.id, id)) };
  });
