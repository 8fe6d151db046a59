import { planWeekDays } from "@/domain/training/active-plan";
import { recordsIn } from "@/domain/training/lists";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { trainingDayDisplayName } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { useQueryStatus } from "../query-status";
import { useNextProgramDay } from "./next-program-day";
import { useHasWorkoutDraft } from "./program-day-statuses";
import { useWorkoutPlansSelection } from "./workout-plans-selection";

interface NextSession {
  name: string;
  /** Empty until those of a program's day are known: a start fetches them first. */
  exercises: RoutineExercise[];
  /** What starting it needs: a program's day is a routine of its own, one of the week is a day of a routine. */
  routine: Routine;
  dayIndex: number | null;
  /** The weekly workout has it on the selected day. */
  isOfThatDay: boolean;
}

/** The program's next day, else the session of the weekly workout; null while there is none. */
function usePlannedSession(preferredIso?: string) {
  const { t, locale } = useI18n();
  const { activeRoutine, begunDay, routinesQuery, ...week } = useWorkoutPlansSelection({
    preferredIso,
    previewCount: null,
  });
  const program = useNextProgramDay(activeRoutine);
  const { programsQuery, programQuery, programId } = program;
  const queryStatus = useQueryStatus({
    programs: programsQuery,
    // Without a program its query stays pending.
    program: programId ? programQuery : programsQuery,
    routines: routinesQuery,
  });

  const planned = (): NextSession | null => {
    if (program.isLoading) return null;
    const day = program.focusRoutine ?? program.listedDay;
    if (day)
      return {
        name: tField(day.name, locale),
        exercises: recordsIn(day.exercises),
        routine: day,
        dayIndex: null,
        isOfThatDay: false,
      };
    if (!activeRoutine || !week.session || begunDay === undefined) return null;
    const { dayOfWeek, exercises, isOfThatDay } = week.session;
    // A program's day may be the weekly workout, too. Then it has the name that the program gives it.
    const isProgramDay =
      program.programDays.some(({ id }) => id === activeRoutine.id) &&
      planWeekDays(activeRoutine).length === 1;
    const name =
      (isProgramDay && tField(activeRoutine.name, locale)) ||
      trainingDayDisplayName(dayOfWeek, activeRoutine.sessionNames, t);
    return { name, exercises, routine: activeRoutine, dayIndex: dayOfWeek, isOfThatDay };
  };
  const session = planned();
  const isUnread = program.isLoading || begunDay === undefined || queryStatus.isUnknown;
  return {
    session,
    /** It isn't known yet whether there is one. After an error `isFailed` is true instead. */
    isComing: !session && isUnread && !queryStatus.isFailed,
    isFailed: !session && queryStatus.isFailed,
    isRetrying: queryStatus.isRetrying,
    retry: queryStatus.retry,
  };
}

/** What there is to train on a day, or next, and whether it was begun today. */
export function useNextSession(preferredIso?: string) {
  const { session, ...queryStatus } = usePlannedSession(preferredIso);
  const isBegun = useHasWorkoutDraft(session?.routine.id, session?.dayIndex);
  return { session: session && { ...session, isBegun }, ...queryStatus };
}
