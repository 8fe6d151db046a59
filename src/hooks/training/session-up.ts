import { planWeekDays } from "@/domain/training/active-plan";
import { recordsIn } from "@/domain/training/lists";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { trainingDayDisplayName } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { useReadings } from "../readings";
import { useHasWorkoutDraft } from "./program-day-statuses";
import { useProgramDayUp } from "./program-day-up";
import { useWorkoutPlansSelection } from "./workout-plans-selection";

interface SessionUp {
  name: string;
  /** None as long as those of a program's day aren't known: a start reads them first. */
  exercises: RoutineExercise[];
  /** What starting it needs: a program's day is a routine of its own, one of the week is a day of a routine. */
  routine: Routine;
  dayIndex: number | null;
  /** The week holds it for the day that is looked at. */
  isOfThatDay: boolean;
}

/** The program's day that is up, else the session of the weekly workout; null while there is none. */
function usePlannedSession(preferredIso?: string) {
  const { t, locale } = useI18n();
  const { activeRoutine, begunDay, routinesQuery, ...week } = useWorkoutPlansSelection({
    preferredIso,
    previewCount: null,
  });
  const program = useProgramDayUp(activeRoutine);
  const { programsQuery, programQuery, programId } = program;
  const readings = useReadings({
    programs: programsQuery,
    // Without a program there is none to read.
    program: programId ? programQuery : programsQuery,
    routines: routinesQuery,
  });

  const planned = (): SessionUp | null => {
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
    // A program's day may be the weekly workout too: it has the name that the program gives it.
    const isProgramDay =
      program.programDays.some(({ id }) => id === activeRoutine.id) &&
      planWeekDays(activeRoutine).length === 1;
    const name =
      (isProgramDay && tField(activeRoutine.name, locale)) ||
      trainingDayDisplayName(dayOfWeek, activeRoutine.sessionNames, t);
    return { name, exercises, routine: activeRoutine, dayIndex: dayOfWeek, isOfThatDay };
  };
  const session = planned();
  const isUnread = program.isLoading || begunDay === undefined || readings.isUnknown;
  return {
    session,
    /** There may be one. Ends also when that can't be read: then `isFailed`. */
    isComing: !session && isUnread && !readings.isFailed,
    isFailed: !session && readings.isFailed,
    isRetrying: readings.isRetrying,
    retry: readings.retry,
  };
}

/** What there is to train on a day, or next, and whether it was begun today. */
export function useSessionUp(preferredIso?: string) {
  const { session, ...reading } = usePlannedSession(preferredIso);
  const isBegun = useHasWorkoutDraft(session?.routine.id, session?.dayIndex);
  return { session: session && { ...session, isBegun }, ...reading };
}
