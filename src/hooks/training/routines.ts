import { isSameId } from "@/data/device/programs/stable-ids";
import { serially } from "@/data/serially";
import { coach } from "@/data/server/endpoints/coach";
import { routines } from "@/data/server/endpoints/routines";
import { queryKeys } from "@/data/server/query-keys";
import { localizedName, type Reply, unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import type { Program, Routine, RoutineExercise } from "@/domain/training/records";
import { inList, inRecord } from "@/sync/cache/in-reply";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { REFRESH } from "@/sync/cache/refresh";
import { useOwnRead, useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useOptimisticWrite, useWrite, type WriteOptions } from "../core/write";
import { type PlanCopy, planCopies } from "./plan-copies";
import { programRepository } from "./program-repository";
import {
  patchProgramRoutine,
  ROUTINE_LISTS,
  setFieldsInList,
  textsAndCover,
  updateProgramDays,
} from "./routine-cache";

const PLANS_OVERVIEW = [queryKeys.coachPlansOverview];
const PROGRAMS = ["programs"];
const TRAINING = [...REFRESH.training, ...PLANS_OVERVIEW];
const NEWEST = { limit: 100 };

export interface RoutineParams {
  assignedToId?: string;
  createdById?: string;
  isTemplate?: boolean;
  limit?: number;
}

/** Routines, cached for each user. The request doesn't contain the user's id. */
export const useRoutines = (params?: RoutineParams | null, options?: ReadOptions) =>
  useOwnRead(queryKeys.routines, programRepository.listRoutines, params, { keyOnly: true, ...options });

export const useRoutine = (id?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.routine(id), () => programRepository.getRoutine(id ?? ""), { needs: [id], ...options });

// Ready for use: no screen needs it yet.
export const useCoachPlansOverview = (options?: ReadOptions) =>
  useRead(queryKeys.coachPlansOverview, () => coach.plansOverview(), options);

// Not the key "routine …", the mutex of the device's own records: a write needs that as well, and would wait for itself
// (deadlock).
const inTurn = <Answer>(id: string, job: () => Promise<Answer>): Promise<Answer> =>
  serially(`saving routine ${id}`, job);

interface SavedRoutine {
  /** Missing for a new routine. */
  id?: string | null;
  body: Routine;
}

/** Shows at once: a routine that is closed and opened again begins with what was typed. */
export const useSaveRoutine = (options?: WriteOptions<SavedRoutine>) =>
  useOptimisticWrite(
    {
      patch: (cache, { id, body }) => {
        if (!id) return;
        const fields = textsAndCover(body);
        cache.update(
          queryKeys.routine(id),
          inRecord((routine: Routine) => ({ ...routine, ...fields })),
        );
        cache.update(ROUTINE_LISTS, setFieldsInList(id, fields));
        cache.update<Reply<Program>>(PROGRAMS, (entry) => patchProgramRoutine(entry, id, fields));
      },
      onlySetsFields: true,
      // A mutex, so that the later of two edits also arrives last.
      write: ({ id, body }: SavedRoutine) =>
        id
          ? inTurn(id, () => programRepository.saveRoutine(id, body))
          : programRepository.saveRoutine(id, body),
      refresh: TRAINING,
    },
    options,
  );

export const useDeleteRoutine = (options?: WriteOptions<string>) =>
  useOptimisticWrite(
    {
      patch: (cache, id: string) => {
        const withoutIt = (all: Routine[]) => all.filter((routine) => !isSameId(routine.id, id));
        cache.update<Reply<Program>>(PROGRAMS, (entry) => updateProgramDays(entry, withoutIt));
        cache.update(ROUTINE_LISTS, inList(withoutIt));
      },
      write: (id) => inTurn(id, () => programRepository.deleteRoutine(id)),
      settled: TRAINING,
    },
    options,
  );

/** Replaces all exercise rows. */
export const useReplaceRoutineExercises = (
  options?: WriteOptions<{ routineId: string; exercises: RoutineExercise[] }>,
) =>
  useWrite(
    {
      write: ({ routineId, exercises }) =>
        programRepository.replaceRoutineExercises(routineId, { exercises }),
      // On a slow connection a workout starts from the cached routine, which must not be the former one.
      done: (client, saved, { routineId }) =>
        changesOn(client).write((cache) =>
          cache.update<Reply<Routine>>(queryKeys.routine(routineId), (copy) => copy && saved),
        ),
      refresh: TRAINING,
    },
    options,
  );

interface Duplicate {
  id: string;
  /** The name of the copy. */
  body?: { name?: string };
  /** The program that the copy joins. After a lost response it is found there. */
  programId?: string | null;
}

const listWithCopy = ({ programId }: Duplicate) =>
  programId
    ? {
        queryKey: queryKeys.program(programId),
        read: () => programRepository.getProgram(programId),
        records: (reply: Reply<Program>) => recordsIn(unwrap(reply)?.routines),
      }
    : {
        queryKey: queryKeys.routines(NEWEST),
        read: () => programRepository.listRoutines(NEWEST),
      };

export const useCloneRoutine = (options?: WriteOptions<Duplicate>) =>
  useWrite(
    {
      write: ({ id, body }) => programRepository.cloneRoutine(id, body),
      dedupe: {
        list: listWithCopy,
        same: ({ name }: Routine, { body }) => !body?.name || localizedName(name) === body.name,
      },
      refresh: TRAINING,
      copies: true,
    },
    options,
  );

interface RoutineAssignment {
  sourceRoutineId: string;
  targetClientId: string;
  routineName?: string;
}

/** Assigns a copy to a client. */
export const useAssignRoutine = (options?: WriteOptions<RoutineAssignment>) =>
  useWrite(
    {
      write: (copy) => routines.assign(copy),
      dedupe: {
        list: ({ sourceRoutineId, targetClientId }) =>
          planCopies({ kind: "routine", planId: sourceRoutineId, clientId: targetClientId }),
        same: ({ isCopy = true }: Partial<PlanCopy>) => isCopy,
        change: async (id, _changes, { routineName: name }) => name && routines.update(id, { name }),
      },
      settled: [queryKeys.routinesAll, ...PLANS_OVERVIEW],
      awaitsRefetch: true,
      copies: true,
    },
    options,
  );
