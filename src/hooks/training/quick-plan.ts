import { useRef } from "react";
import { isSameId } from "@/data/device/programs/stable-ids";
import { asArray, localizedName } from "@/domain/replies";
import { nextProgramNumber } from "@/domain/training/program-making";
import type { Exercise, Program, Routine } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { useWrite, type WriteOptions } from "../core/write";
import { useCurrentUser } from "../me";
import { remainingOfNewDay } from "./new-day";
import { listOwnPrograms, PROGRAM_LIST } from "./own-plans";
import { programRepository } from "./program-repository";
import { type ProgramParams, useAddDayWithExercises, useQuickCreateProgram } from "./programs";

/** Without `mine`, a coach may get programs of others, too. */
export const COACH_PROGRAMS: ProgramParams = { mine: true, take: 100 };

/** Without the copies that clients have. */
export const COACH_LIBRARY: ProgramParams = { ...COACH_PROGRAMS, unassigned: true };

interface QuickPlan {
  program: Program;
  routine?: Routine;
}

/**
 * Creates a program with one day from the picked exercises. After a failure, a retry keeps the title and completes the
 * program that exists already. Another one is only created after the component was mounted anew.
 */
export function useQuickPlan(
  programs: readonly Program[] | null,
  options?: WriteOptions<Exercise[], QuickPlan>,
) {
  const { t } = useI18n();
  const { id: viewerId, role } = useCurrentUser() ?? {};
  const { mutateAsync: create } = useQuickCreateProgram();
  const { mutateAsync: addDay } = useAddDayWithExercises();
  // A coach's retry must not find a client's copy with the same title: it would add its day there.
  const listed = async (): Promise<Program[]> =>
    role === "client"
      ? listOwnPrograms({ ...PROGRAM_LIST, userId: viewerId })
      : asArray(await programRepository.listPrograms(COACH_LIBRARY));
  const firstTry = useRef<{ title: string; knownIds: readonly (string | undefined)[] } | null>(null);

  return useWrite(
    {
      write: async (exercises) => {
        const dayName = t("app.library.quick.dayName", { n: 1 });
        if (firstTry.current) {
          const { title, knownIds } = firstTry.current;
          // Public programs of others may have the same title.
          const isBegun = ({ id, title: name, createdById }: Program) =>
            localizedName(name) === title &&
            createdById === viewerId &&
            !knownIds.some((known) => isSameId(known, id));
          const program = (await listed()).find(isBegun);
          if (program?.id) {
            const left = await remainingOfNewDay(program.id, dayName, exercises);
            const routine = await addDay({ ...left, programId: program.id, dayName });
            return { program, routine: routine as Routine };
          }
        } else {
          const known = programs ?? (await listed());
          const title = t("app.library.newProgram.titlePlaceholder", { n: nextProgramNumber(known) });
          firstTry.current = { title, knownIds: known.map(({ id }) => id) };
        }
        return create({ programTitle: firstTry.current.title, dayName, exercises });
      },
    },
    options,
  );
}
