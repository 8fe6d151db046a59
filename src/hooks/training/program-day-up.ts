import { asArray, unwrap } from "@/domain/replies";
import { dayHasExercises } from "@/domain/training/active-plan";
import type { Routine } from "@/domain/training/records";
import { focusRoutineIdOf, ownProgramOf, trainingProgramId } from "@/domain/training/training-poster";
import { useClientUserScope } from "../core/user-scope";
import { useCurrentUser } from "../me";
import { useFollowedProgram } from "./followed-program";
import { useOwnPrograms, useOwnWorkouts } from "./own-plans";
import { useDayBegun, useProgramDayStatuses } from "./program-day-statuses";
import { useProgram } from "./programs";
import { useRoutine } from "./routines";

/** The program whose days a client trains in turn, beside or in place of a weekly workout, and its day that is up. */
export function useProgramDayUp(activeRoutine: Routine | null) {
  const { userId } = useClientUserScope();
  const programsQuery = useOwnPrograms();
  const programs = asArray(programsQuery.data);
  const followed = useFollowedProgram(programs);
  const ownProgram = ownProgramOf(programs, userId, followed);
  const hasOwnProgram = ownProgram !== null;
  const programId = trainingProgramId(ownProgram, activeRoutine);
  const programQuery = useProgram(programId);
  const programDays = asArray(unwrap(programQuery.data)?.routines);
  const rotation = useProgramDayStatuses(programDays, { enabled: programDays.length > 0 });
  const focusRoutineId = focusRoutineIdOf(rotation.focusRoutineId, programDays, hasOwnProgram);
  const isFocusElsewhere = focusRoutineId !== null && focusRoutineId !== activeRoutine?.id;
  const focusQuery = useRoutine(isFocusElsewhere ? focusRoutineId : null);

  // A coach may delete the day that somebody trains, or give them another program: it stays up until it is finished. Who
  // has deleted it or switched to another program themselves trains what they have now.
  const hasCoach = useCurrentUser()?.hasCoach === true;
  const begunQuery = useDayBegun();
  const begun = begunQuery.data;
  const { data: workouts } = useOwnWorkouts();
  const hasSwitched = followed?.programId === programId && begun?.day.programId !== programId;
  const isBegun = ({ id = "" }: Routine) => begun?.routineIds.includes(id) === true;
  const isInWeek = (routine: Routine) => isBegun(routine) && dayHasExercises(routine, begun?.dayOfWeek ?? 0);
  const isListed =
    programDays.some(isBegun) || (!begun?.day.programId && (!workouts || asArray(workouts).some(isInWeek)));
  const lostDay = begun && hasCoach && !isListed && !hasSwitched ? begun.day : null;
  const focusRoutine = lostDay ?? unwrap(focusQuery.data);

  return {
    programsQuery,
    /** Waits for ever where there is no program. */
    programQuery,
    programId,
    programDays,
    hasOwnProgram,
    statuses: rotation.statuses,
    focusRoutineId: lostDay?.id ?? focusRoutineId,
    /** The day with its exercises, once it has been read. It isn't read where it is the weekly workout itself. */
    focusRoutine,
    /** The same day as the program's list names it, while its exercises aren't known. */
    listedDay:
      isFocusElsewhere && !focusRoutine
        ? (programDays.find(({ id }) => id === focusRoutineId) ?? null)
        : null,
    /** Until then another day could seem to be up. */
    isLoading:
      programsQuery.isLoading || programQuery.isLoading || rotation.isLoading || begunQuery.isLoading,
  };
}
