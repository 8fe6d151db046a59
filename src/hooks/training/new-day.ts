import { useRef } from "react";
import type { Exercise, Routine } from "@/domain/records";
import { asArray, unwrap } from "@/domain/replies";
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

/** The day that an earlier try has made, whether its answer arrived or not. */
async function begunDay(programId: string, name: string, knownIds: readonly string[]) {
  const program = unwrap(await programRepository.getProgram(programId));
  const begun = asArray(program?.routines).find(
    (day) => day.id && day.name === name && !knownIds.includes(day.id),
  );
  if (!begun?.id) return null;
  const { exercises } = unwrap(await programRepository.getRoutine(begun.id)) ?? {};
  return { ...begun, id: begun.id, exercises };
}

/**
 * Adds a day with its exercises to a program. After a failure the next try goes on with the day that is there already,
 * until `startAfresh` says that another day is meant.
 */
export function useNewDay(programId: string, days: readonly Routine[], options?: WriteOptions<NewDay>) {
  const { mutateAsync: add } = useAddDayWithExercises();
  const knownBefore = useRef<readonly string[] | null>(null);
  const startAfresh = () => {
    knownBefore.current = null;
  };
  const adding = useWrite<NewDay>(
    {
      write: async ({ name: dayName, exercises, ...details }) => {
        const known = knownBefore.current;
        const createdDay = known && (await begunDay(programId, dayName, known));
        knownBefore.current ??= idsOf(days);
        const has = asArray(createdDay?.exercises).map(({ exerciseId }) => exerciseId);
        const missing = exercises.filter(({ id }) => !has.includes(id));
        await add({ ...details, programId, dayName, exercises: missing, createdDay });
        startAfresh();
      },
    },
    options,
  );
  return { add: adding.mutate, isAdding: adding.isPending, startAfresh };
}
