import { asArray, unwrap } from "@/domain/replies";
import { dayHasExercises } from "@/domain/training/active-plan";
import type { Routine } from "@/domain/training/records";
import { focusRoutineIdOf, ownProgramOf, trainingProgramId } from "@/domain/training/training-poster";
import { useClientUserScope } from "../core/user-scope";
import { useCurrentUser } from "../me";
import { useFollowedProgram } from "./followed-program";
import { useOwnPrograms, useOwnWorkouts } from "./own-plans";
import { useDayInProgress, useProgramDayStatuses } from "./program-day-statuses";
import { useProgram } from "./programs";
import { useRoutine } from "./routines";

/** The program whose days a client trains in turn, besides or instead of a weekly workout, and its next day. */
export function useNextProgramDay(activeRoutine: Routine | null) {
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

  // If a coach deletes the day that the client is training, or assigns another program, that day stays the next one
  // until it is finished. This doesn't apply if the client has switched to another program, or has no coach, and so has
  // deleted the day themselves.
  const hasCoach = useCurrentUser()?.hasCoach === true;
  const begunQuery = useDayInProgress();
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
    /** Stays pending if there is no program. */
    programQuery,
    programId,
    programDays,
    hasOwnProgram,
    statuses: rotation.statuses,
    focusRoutineId: lostDay?.id ?? focusRoutineId,
    /** The day with its exercises, once fetched. It isn't fetched if it is the weekly workout itself. */
    focusRoutine,
    /** The same day from the program's list, while its exercises aren't known. */
    listedDay:
      isFocusElsewhere && !focusRoutine
        ? (programDays.find(({ id }) => id === focusRoutineId) ?? null)
        : null,
    /** While this is true, another day could seem to be next. */
    isLoading:
      programsQuery.isLoading || programQuery.isLoading || rotation.isLoading || begunQuery.isLoading,
  };
}
