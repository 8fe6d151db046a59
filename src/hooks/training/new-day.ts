import { useRef } from "react";
import { isSameId } from "@/data/device/programs/stable-ids";
import { asArray, unwrap } from "@/domain/replies";
import type { Exercise, Routine } from "@/domain/training/records";
import { useWrite, type WriteOptions } from "../core/write";
import { programRepository } from "./program-repository";
import { useAddDayWithExercises } from "./programs";

interface NewDay {
  name: string;
  description: string | null;
  coverImage: string | null;
  exercises: readonly Exercise[];
}

const idsOf = (days: readonly Routine[]): string[] => days.flatMap(({ id }) => id ?? []);

/**
 * What is left to add of a new day: an earlier try may have created it already, whether or not its response arrived.
 */
export async function remainingOfNewDay(
  programId: string,
  dayName: string,
  exercises: readonly Exercise[],
  knownIds: readonly string[] = [],
) {
  const program = unwrap(await programRepository.getProgram(programId));
  const begun = asArray(program?.routines).find(
    ({ id, name }) => id && name === dayName && !knownIds.some((known) => isSameId(known, id)),
  );
  if (!begun?.id) return { exercises };
  const routine = unwrap(await programRepository.getRoutine(begun.id));
  const has = asArray(routine?.exercises).map(({ exerciseId }) => exerciseId);
  return {
    createdDay: { ...begun, id: begun.id },
    exercises: exercises.filter(({ id }) => !has.includes(id)),
  };
}

/**
 * Adds a day with its exercises to a program. After a failure, a retry completes the day that exists already, unless
 * `startAfresh` was called for another day.
 */
export function useNewDay(programId: string, days: readonly Routine[], options?: WriteOptions<NewDay>) {
  const { mutateAsync: add } = useAddDayWithExercises();
  const knownBefore = useRef<readonly string[] | null>(null);
  const startAfresh = () => {
    knownBefore.current = null;
  };
  const adding = useWrite(
    {
      write: async ({ name: dayName, exercises, ...details }) => {
        const known = knownBefore.current;
        const left = known ? await remainingOfNewDay(programId, dayName, exercises, known) : { exercises };
        knownBefore.current ??= idsOf(days);
        await add({ ...details, ...left, programId, dayName });
        startAfresh();
      },
    },
    options,
  );
  return { add: adding.mutate, isAdding: adding.isPending, startAfresh };
}
