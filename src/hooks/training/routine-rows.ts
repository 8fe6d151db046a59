import { isSameId } from "@/data/device/programs/stable-ids";
import { serially } from "@/data/serially";
import { queryKeys } from "@/data/server/query-keys";
import { type Reply, unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import { defaultSetRows, withNote } from "@/domain/training/planned-sets";
import type { Exercise, Routine, RoutineExercise } from "@/domain/training/records";
import type { RowChanges, SupersetChange } from "@/sync/on-device/routine-rows";
import { useOptimisticWrite, type WriteOptions } from "../core/write";
import { deletePlannedRow } from "./planned-sets";
import { programRepository } from "./program-repository";
import {
  type PendingRow,
  ROUTINE_LISTS,
  reorderRows,
  tempId,
  writeRoutineExercise,
  writeRoutineExercises,
} from "./routine-cache";

type Id = string | null | undefined;

const routineKeys = (id: Id) => (id ? [queryKeys.routine(id), ROUTINE_LISTS] : []);

interface NewExercises {
  routineId: string;
  exerciseIds: string[];
  exercises?: Exercise[];
  dayOfWeek?: number | null;
}

const pendingRow = (exercise: Exercise): PendingRow => ({
  id: tempId("re"),
  exerciseId: exercise.id,
  exercise,
  notes: null,
  restSeconds: null,
  supersetGroupId: null,
  setRows: defaultSetRows().map((set) => ({ ...set, id: tempId("set") })),
  pending: true,
});

const rowsOf = (reply: Reply<Routine>) => recordsIn(unwrap(reply)?.exercises);

export const useAddRoutineExercises = (options?: WriteOptions<NewExercises>) =>
  useOptimisticWrite(
    {
      patch: (cache, { routineId, exerciseIds, exercises }: NewExercises) => {
        const added = (exercises?.length ? exercises : exerciseIds.map((id) => ({ id }))).map(pendingRow);
        writeRoutineExercises(cache, routineId, (rows) => [
          ...rows,
          ...added.map((row, index) => ({ ...row, order: rows.length + index })),
        ]);
      },
      write: ({ routineId, exerciseIds, exercises, dayOfWeek }) =>
        programRepository.addExercisesToRoutine(routineId, {
          exerciseIds,
          ...(exercises?.length && { exercises }),
          ...((dayOfWeek ?? null) !== null && { dayOfWeek }),
        }),
      // The exercises arrive together, so finding one of them is enough. Their ids are part of the key: adding others
      // next is no retry.
      dedupe: {
        list: ({ routineId, exerciseIds }) => ({
          queryKey: [...queryKeys.routine(routineId), "new", [...exerciseIds].sort()],
          read: () => programRepository.getRoutine(routineId),
          records: rowsOf,
          shown: { queryKey: queryKeys.routine(routineId), isWhole: () => true },
        }),
        same: ({ exerciseId }: RoutineExercise, { exerciseIds }) => exerciseIds.includes(exerciseId ?? ""),
      },
      // After a failure, too: if only the response got lost, the exercises are there.
      settled: ({ routineId }) => routineKeys(routineId),
    },
    options,
  );

type RowUpdate = { id: string; body: RowChanges };

/** Notes, rests and the like are updated optimistically. Another exercise shows once the server has accepted it. */
export const useUpdateRoutineExercise = (routineId: Id, options?: WriteOptions<RowUpdate>) =>
  useOptimisticWrite(
    {
      patch: (cache, { id, body: { note, exercise: _, ...fields } }: RowUpdate) => {
        if (fields.exerciseId) return;
        writeRoutineExercise(cache, routineId, id, ({ notes }) => ({
          ...fields,
          ...(note !== undefined && { notes: withNote(notes, note) }),
        }));
      },
      // A mutex, so that the later of two notes also arrives last.
      write: ({ id, body }) =>
        serially(`routine row ${id}`, () => programRepository.updateRoutineExercise(id, body)),
      // On a slow connection a workout starts from the cached routine, which must not have the former exercise.
      saved: (cache, _answer, { id, body: { exerciseId, exercise } }) => {
        if (exerciseId && exercise)
          writeRoutineExercise(cache, routineId, id, () => ({ exerciseId, exercise }));
      },
      settled: ({ body }) => (body.exerciseId ? routineKeys(routineId) : []),
    },
    options,
  );

export const useDeleteRoutineExercise = (routineId: Id, options?: WriteOptions<string>) =>
  useOptimisticWrite(
    {
      patch: (cache, rowId: string) =>
        writeRoutineExercises(cache, routineId, (rows) => rows.filter(({ id }) => !isSameId(id, rowId))),
      // Changes in flight to the row, its sets and its superset would fail without it. The mutex of the supersets isn't
      // kept, so that other rows can be deleted meanwhile.
      write: async (rowId) => {
        await serially(`supersets of ${routineId}`, () => undefined);
        return serially(`routine row ${rowId}`, () => deletePlannedRow(rowId));
      },
    },
    options,
  );

export const useReorderRoutineExercises = (routineId: Id, options?: WriteOptions<string[]>) =>
  useOptimisticWrite(
    {
      patch: (cache, rowIds: string[]) =>
        writeRoutineExercises(cache, routineId, (rows) => reorderRows(rows, rowIds)),
      // A mutex, so that the later of two orders also arrives last.
      write: (rowIds) =>
        serially(`order of ${routineId}`, () =>
          programRepository.reorderRoutineExercises(routineId ?? "", rowIds),
        ),
    },
    options,
  );

interface SupersetWrite extends SupersetChange {
  /** A write that has to succeed before. If it fails, nothing is sent. */
  after?: Promise<unknown>;
}

export const useSuperset = (routineId: Id, options?: WriteOptions<SupersetWrite>) =>
  useOptimisticWrite(
    {
      patch: (cache, { routineExerciseIds, groupId, ungroup }: SupersetWrite) => {
        const supersetGroupId = ungroup ? null : (groupId ?? tempId("superset"));
        writeRoutineExercises(cache, routineId, (rows) =>
          rows.map((row) =>
            routineExerciseIds.some((id) => isSameId(id, row.id)) ? { ...row, supersetGroupId } : row,
          ),
        );
      },
      // A mutex, so that breaking a new superset arrives after making it.
      write: ({ after, ...change }) => {
        // A failure of `after` before this write's turn would be an unhandled rejection.
        after?.catch(() => undefined);
        return serially(`supersets of ${routineId}`, async () => {
          await after;
          return programRepository.createSuperset(change);
        });
      },
      refresh: () => routineKeys(routineId),
    },
    options,
  );
