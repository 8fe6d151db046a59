import type { QueryClient } from "@tanstack/react-query";
import { isSameId } from "@/data/device/programs/stable-ids";
import { queryKeys } from "@/data/server/query-keys";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { definedValues, nextSetRow, type SetValues } from "@/domain/training/planned-sets";
import type { Routine } from "@/domain/training/records";
import { useOptimisticWrite, type WriteOptions } from "../core/write";
import { addPlannedSet, changePlannedSet, matchesSetId, savePlannedSets } from "./planned-sets";
import { type PendingSet, tempId, writeSetRows } from "./routine-cache";

type Id = string | null | undefined;

interface NewSet {
  routineExerciseId: string;
  body?: SetValues;
}

// The temporary id of a new set, until the server's is known.
const tempIds = new WeakMap<NewSet, string>();

function tempIdOf(set: NewSet): string {
  const id = tempIds.get(set) ?? tempId("set");
  tempIds.set(set, id);
  return id;
}

function shownSets(client: QueryClient, routineId: Id, rowId: string): PendingSet[] {
  const routine = unwrap(client.getQueryData<Reply<Routine>>(queryKeys.routine(routineId)));
  return asArray(asArray(routine?.exercises).find(({ id }) => isSameId(id, rowId))?.setRows);
}

/** Resolves with the saved set. */
export const useAddSet = (routineId: Id, options?: WriteOptions<NewSet>) =>
  useOptimisticWrite(
    {
      patch: (cache, set) => {
        const id = tempIdOf(set);
        writeSetRows(cache, routineId, set.routineExerciseId, (sets) => [
          ...sets,
          { ...nextSetRow(sets, set.body), id, pending: true },
        ]);
      },
      write: (set, client) => {
        const { routineExerciseId: rowId, body = {} } = set;
        const shown = shownSets(client, routineId, rowId);
        return addPlannedSet({ routineId, rowId, setId: tempIdOf(set) }, body, shown);
      },
      saved: (cache, { data, setRows }, set) => {
        const id = tempIdOf(set);
        const withServerRecord = (one: PendingSet) =>
          one.id === id ? { ...one, ...data, pending: false } : one;
        writeSetRows(
          cache,
          routineId,
          set.routineExerciseId,
          (sets) => setRows ?? sets.map(withServerRecord),
        );
      },
    },
    options,
  );

interface SetOf {
  routineExerciseId: string;
  setId: string;
}

export const useUpdateSet = (routineId: Id, options?: WriteOptions<SetOf & { body: SetValues }>) =>
  useOptimisticWrite(
    {
      patch: (cache, { routineExerciseId, setId, body }) =>
        writeSetRows(cache, routineId, routineExerciseId, (sets) =>
          sets.map((set) => (matchesSetId(setId)(set) ? { ...set, ...body } : set)),
        ),
      write: ({ routineExerciseId: rowId, setId, body }) =>
        changePlannedSet({ routineId, rowId, setId }, body),
      saved: (cache, { setRows }, { routineExerciseId }) =>
        writeSetRows(cache, routineId, routineExerciseId, (sets) => setRows ?? sets),
    },
    options,
  );

export const useDeleteSet = (routineId: Id, options?: WriteOptions<SetOf>) =>
  useOptimisticWrite(
    {
      patch: (cache, { routineExerciseId, setId }) =>
        writeSetRows(cache, routineId, routineExerciseId, (sets) =>
          sets.filter((set) => !matchesSetId(setId)(set)),
        ),
      write: ({ routineExerciseId: rowId, setId }) => changePlannedSet({ routineId, rowId, setId }, null),
      saved: (cache, { setRows }, { routineExerciseId }) =>
        writeSetRows(cache, routineId, routineExerciseId, (sets) => setRows ?? sets),
    },
    options,
  );

/** Gives a row exactly these sets. Idempotent, for retries. */
export const useSavePlannedSets = (
  routineId: string,
  options?: WriteOptions<{ routineExerciseId: string; sets: SetValues[] }>,
) =>
  useOptimisticWrite(
    {
      patch: (cache, { routineExerciseId, sets }: { routineExerciseId: string; sets: SetValues[] }) => {
        const wanted = sets.map((set) => ({ id: tempId("set"), values: definedValues(set) }));
        writeSetRows(cache, routineId, routineExerciseId, (old) =>
          wanted.map(({ id, values }, index) => ({ id, ...old[index], ...values })),
        );
      },
      write: ({ routineExerciseId, sets }) => savePlannedSets(routineId, routineExerciseId, sets),
      saved: (cache, setRows, { routineExerciseId }) =>
        writeSetRows(cache, routineId, routineExerciseId, (sets) => setRows ?? sets),
    },
    options,
  );
