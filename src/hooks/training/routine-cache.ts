import type { QueryClient } from "@tanstack/react-query";
import { isSameId } from "@/data/device/programs/stable-ids";
import { queryKeys } from "@/data/server/query-keys";
import { filterFields } from "@/domain/filter-fields";
import { numberOrZero } from "@/domain/numbers";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import { renumberSets, setRowsOrLegacy } from "@/domain/training/planned-sets";
import type { Program, Routine, RoutineExercise, SetRow } from "@/domain/training/records";
import { inList, inRecord } from "@/sync/cache/in-reply";
import { type CacheEditor, changesOn } from "@/sync/cache/optimistic-updates";

// Changes a routine in the query cache: its rows, their sets, and its name in the program that contains it.

export interface PendingSet extends SetRow {
  /** In flight. */
  pending?: boolean;
}

export interface PendingRow extends RoutineExercise {
  pending?: boolean;
}

type Id = string | null | undefined;

export const TEMP_PREFIX = "temp-";
let tempIdCount = 0;

/** The id of a row, set or superset until the server has given one. */
export function tempId(kind = "row"): string {
  tempIdCount += 1;
  return `${TEMP_PREFIX}${kind}-${tempIdCount}`;
}

export const isTempId = (value: unknown): boolean =>
  typeof value === "string" && value.startsWith(TEMP_PREFIX);

interface RoutineSnapshot {
  routineId: string;
  /** Undefined if nothing was fetched yet. */
  data: unknown;
}

// Ready for use: no screen needs it yet.
/** The cached routine without pending optimistic updates. */
export function snapshotRoutine(client: QueryClient, routineId: Id): RoutineSnapshot | null {
  if (!routineId) return null;
  const query = client.getQueryCache().find({ queryKey: queryKeys.routine(routineId) });
  return { routineId, data: query && changesOn(client).baseOf(query) };
}

// Ready for use: no screen needs it yet.
/** Restores a snapshot. Pending optimistic updates stay on top. */
export function restoreRoutine(client: QueryClient, snapshot: RoutineSnapshot | null): void {
  const { routineId, data } = snapshot ?? {};
  if (data !== undefined)
    changesOn(client).write((cache) => cache.update(queryKeys.routine(routineId), () => data));
}

/** The lists that contain routines with their exercises. */
export const ROUTINE_LISTS = ["routines", "list"] as const;

/** Changes the rows in the routine's own query and in the lists from which a workout may start. */
export function writeRoutineExercises(
  cache: CacheEditor,
  routineId: Id,
  change: (rows: PendingRow[]) => PendingRow[],
): void {
  if (!routineId) return;
  const changed = (routine: Routine): Routine => ({
    ...routine,
    exercises: change(recordsIn(routine.exercises)),
  });
  // Some lists only count the exercises.
  const isListed = (one: Routine | null) =>
    one !== null && isSameId(one.id, routineId) && Array.isArray(one.exercises);
  cache.update(queryKeys.routine(routineId), inRecord(changed));
  cache.update<Reply<Routine[]>>(ROUTINE_LISTS, (reply) =>
    asArray(reply).some(isListed)
      ? inList((all: Routine[]) => all.map((one) => (isListed(one) ? changed(one) : one)))(reply)
      : reply,
  );
}

export const writeRoutineExercise = (
  cache: CacheEditor,
  routineId: Id,
  rowId: string,
  change: (row: PendingRow) => Partial<PendingRow>,
): void =>
  writeRoutineExercises(cache, routineId, (rows) =>
    rows.map((row) => (isSameId(row.id, rowId) ? { ...row, ...change(row) } : row)),
  );

/** Changes the sets that the row shows, also where they were planned as a list. */
export const writeSetRows = (
  cache: CacheEditor,
  routineId: Id,
  rowId: string,
  change: (sets: PendingSet[]) => PendingSet[],
): void =>
  writeRoutineExercise(cache, routineId, rowId, (row) => ({
    setRows: renumberSets(change(setRowsOrLegacy(row))),
  }));

/** The rows in a new order. Rows that aren't in `rowIds` keep their `order`. */
export const reorderRows = (rows: PendingRow[], rowIds: readonly string[]): PendingRow[] =>
  rows
    .map((row) => {
      const order = rowIds.findIndex((id) => isSameId(id, row.id));
      return order < 0 ? row : { ...row, order };
    })
    .sort((a, b) => numberOrZero(a.order) - numberOrZero(b.order));

const TEXTS_AND_COVER = ["title", "name", "description", "coverImage"];

/** The fields that an optimistic update may set. Others, such as the result of a review, wait for the server. */
export const textsAndCover = <Fields extends object>(body: Fields): Partial<Fields> =>
  filterFields(body, (field) => TEXTS_AND_COVER.includes(field));

/** Sets fields of one record in a cached list of programs or routines. */
export const setFieldsInList = (id: Id, fields: object) =>
  inList((all: { id?: string }[]) => all.map((one) => (isSameId(one.id, id) ? { ...one, ...fields } : one)));

/** Changes fields of one day in a cached program. Any other entry is returned as the same object. */
export function patchProgramRoutine<Entry extends Reply<Program>>(
  entry: Entry,
  routineId: Id,
  patch: Partial<Routine>,
): Entry {
  return updateProgramDays(entry, (days) =>
    routineId && days.some(({ id }) => isSameId(id, routineId))
      ? days.map((day) => (isSameId(day.id, routineId) ? { ...day, ...patch } : day))
      : days,
  );
}

/** Changes the days of a cached program. Lists of programs have none. */
export function updateProgramDays<Entry extends Reply<Program>>(
  entry: Entry,
  change: (days: Routine[]) => Routine[],
): Entry {
  const days = unwrap(entry)?.routines;
  const changed = Array.isArray(days) ? change(days) : days;
  if (changed === days) return entry;
  return inRecord((program) => ({ ...program, routines: changed }))(entry) as Entry;
}
