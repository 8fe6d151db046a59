import { isSameId } from "@/data/device/programs/stable-ids";
import { serially } from "@/data/serially";
import { library } from "@/data/server/endpoints/library";
import { programs } from "@/data/server/endpoints/programs";
import { queryKeys } from "@/data/server/query-keys";
import type { Reply } from "@/domain/replies";
import {
  addDayWithExercises,
  createProgramFromTemplate,
  createProgramWithDay,
  type NewDay,
  type NewProgram,
  type TemplateProgram,
} from "@/domain/training/program-making";
import type { ProgramVisibility } from "@/domain/training/program-sharing";
import type { Program, Routine } from "@/domain/training/records";
import { inList, inRecord } from "@/sync/cache/in-reply";
import { REFRESH } from "@/sync/cache/refresh";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useOptimisticWrite, useWrite, type WriteOptions } from "../core/write";
import { type PlanCopy, planCopies } from "./plan-copies";
import { programRepository } from "./program-repository";
import { ROUTINE_LISTS, setFieldsInList, textsAndCover, updateProgramDays } from "./routine-cache";

const PROGRAMS = [["programs"]];
const LISTS = ["programs", "list"];

const without =
  (ids: readonly string[]) =>
  (all: { id?: string }[]): { id?: string }[] =>
    all.filter(({ id }) => !id || !ids.some((one) => isSameId(one, id)));

export interface ProgramParams {
  mine?: boolean;
  unassigned?: boolean;
  review?: "pending";
  limit?: number;
  take?: number;
}

export const usePrograms = (params?: ProgramParams | null, options?: ReadOptions) =>
  useRead(queryKeys.programs(params), () => programRepository.listPrograms(params), options);

export const useProgram = (id?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.program(id), () => programRepository.getProgram(id ?? ""), { needs: [id], ...options });

// Ready for use: no screen needs it yet.
export const useCreateProgram = (options?: WriteOptions<Program>) =>
  useWrite(
    { write: (program: Program) => programRepository.createProgram(program), refresh: PROGRAMS },
    options,
  );

// A mutex, so that the later of two titles also arrives last, and a deletion after both.
const inTurn = <Answer>(id: string, job: () => Promise<Answer>): Promise<Answer> =>
  serially(`saving program ${id}`, job);

/** Shows at once: a program that is closed and opened again begins with what was typed. */
export const useUpdateProgram = (options?: WriteOptions<{ id: string; body: Program }>) =>
  useOptimisticWrite(
    {
      patch: (cache, { id, body }) => {
        const fields = textsAndCover(body);
        cache.update(
          queryKeys.program(id),
          inRecord((program: Program) => ({ ...program, ...fields })),
        );
        cache.update(LISTS, setFieldsInList(id, fields));
      },
      onlySetsFields: true,
      write: ({ id, body }) => inTurn(id, () => programRepository.updateProgram(id, body)),
      refresh: PROGRAMS,
    },
    options,
  );

/** Publishes a program, which then has to be reviewed, or makes it private again. */
export const useShareProgram = (options?: WriteOptions<{ id: string; visibility: ProgramVisibility }>) =>
  useWrite(
    {
      write: ({ id, visibility }) => programRepository.shareProgram(id, visibility),
      // Refetched after a failure, too: if only the response got lost, others see the program.
      settled: PROGRAMS,
    },
    options,
  );

const withoutProgram =
  (programId: string) =>
  (routine: Routine): Routine =>
    isSameId(routine.programId, programId) ? { ...routine, programId: null, program: null } : routine;

/** Its days stay, as standalone workouts. */
export const useDeleteProgram = (options?: WriteOptions<string>) =>
  useOptimisticWrite(
    {
      patch: (cache, id: string) => {
        cache.update(LISTS, inList(without([id])));
        // Otherwise the Train tab's plan actions would open this program until the workouts have been refetched.
        cache.update<Reply<Routine[]>>(
          ROUTINE_LISTS,
          inList((all: Routine[]) => all.map(withoutProgram(id))),
        );
      },
      write: (id) => inTurn(id, () => programRepository.deleteProgram(id)),
      // Removed, since a refetch would only return a 404.
      done: (client, _answer, id) => client.removeQueries({ queryKey: queryKeys.program(id) }),
      settled: REFRESH.training,
    },
    options,
  );

interface ProgramWithDays {
  programId: string;
  dayIds: readonly string[];
}

/**
 * Deletes a program and its days. The days go last, so that nothing is lost if the server refuses to delete the
 * program.
 */
export const useDeleteProgramWithDays = (options?: WriteOptions<ProgramWithDays, void>) =>
  useOptimisticWrite(
    {
      patch: (cache, { programId, dayIds }) => {
        cache.update(LISTS, inList(without([programId])));
        cache.update(ROUTINE_LISTS, inList(without(dayIds)));
      },
      write: async ({ programId, dayIds }) => {
        await inTurn(programId, () => programRepository.deleteProgram(programId));
        await Promise.all(dayIds.map((id) => programRepository.deleteRoutine(id)));
      },
      done: (client, _answer, { programId }) =>
        client.removeQueries({ queryKey: queryKeys.program(programId) }),
      settled: REFRESH.training,
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const useAddRoutineToProgram = (options?: WriteOptions<{ programId: string; body: Routine }>) =>
  useWrite(
    {
      write: ({ programId, body }) => programRepository.addRoutineToProgram(programId, body),
      refresh: REFRESH.training,
    },
    options,
  );

export const useReorderProgramRoutines = (
  options?: WriteOptions<{ programId: string; routineIds: string[] }>,
) =>
  useWrite(
    {
      write: ({ programId, routineIds }) => programRepository.reorderProgramRoutines(programId, routineIds),
      refresh: ({ programId }) => [queryKeys.program(programId)],
    },
    options,
  );

// Ready for use: no screen needs it yet.
/** Takes a day out of its program; it stays as a standalone workout. */
export const useDetachRoutine = (options?: WriteOptions<{ programId: string; routineId: string }>) =>
  useOptimisticWrite(
    {
      patch: (cache, { programId, routineId }: { programId: string; routineId: string }) =>
        cache.update<Reply<Program>>(queryKeys.program(programId), (program) =>
          updateProgramDays(program, (days) => days.filter((day) => !isSameId(day.id, routineId))),
        ),
      write: ({ programId, routineId }) => programRepository.detachRoutineFromProgram(programId, routineId),
      settled: REFRESH.training,
    },
    options,
  );

interface ProgramAssignment {
  programId: string;
  clientId: string;
  title?: string;
}

/** Assigns a copy to a client. The response contains its id. */
export const useAssignProgram = (options?: WriteOptions<ProgramAssignment>) =>
  useWrite(
    {
      write: ({ programId, ...body }) => programs.assign(programId, body),
      dedupe: {
        list: ({ programId, clientId }) => planCopies({ kind: "program", planId: programId, clientId }),
        same: ({ isCopy = true }: Partial<PlanCopy>) => isCopy,
        // If the title was edited before the retry, the existing copy is renamed.
        change: async (id, _changes, { title }) => title && programs.update(id, { title }),
      },
      settled: REFRESH.training,
      awaitsRefetch: true,
      copies: true,
    },
    options,
  );

const repository = programRepository;

export const useQuickCreateProgram = (options?: WriteOptions<Omit<NewProgram, "repository">>) =>
  useWrite(
    {
      write: (program: Omit<NewProgram, "repository">) => createProgramWithDay({ ...program, repository }),
      settled: REFRESH.training,
    },
    options,
  );

/** After a failure, pass the day that was created as `createdDay`: it is completed then, not duplicated. */
export const useAddDayWithExercises = (options?: WriteOptions<Omit<NewDay, "repository">>) =>
  useWrite(
    {
      write: (day: Omit<NewDay, "repository">) => addDayWithExercises({ ...day, repository }),
      settled: REFRESH.training,
      awaitsRefetch: true,
    },
    options,
  );

const searchExercises = (q: string) =>
  library.searchExercises({ q, fields: "summary", limit: 50, includeTotal: false });

// Ready for use: no screen needs it yet.
export const useCreateProgramFromTemplate = (
  options?: WriteOptions<Omit<TemplateProgram, "repository" | "searchExercises">>,
) =>
  useWrite(
    {
      write: (program: Omit<TemplateProgram, "repository" | "searchExercises">) =>
        createProgramFromTemplate({ ...program, repository, searchExercises }),
      settled: REFRESH.training,
    },
    options,
  );
