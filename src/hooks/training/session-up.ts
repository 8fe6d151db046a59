import { recordsIn } from "@/domain/training/lists";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { trainingDayDisplayName } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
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

/** The program's day that is up, else the session of the weekly workout. */
function usePlannedSession(preferredIso?: string): SessionUp | null {
  const { t, locale } = useI18n();
  const { activeRoutine, begunDay, session } = useWorkoutPlansSelection({ preferredIso, previewCount: null });
  const { focusRoutine, listedDay, isLoading } = useProgramDayUp(activeRoutine);
  if (isLoading) return null;
  const programDay = focusRoutine ?? listedDay;
  if (programDay)
    return {
      name: tField(programDay.name, locale),
      exercises: recordsIn(programDay.exercises),
      routine: programDay,
      dayIndex: null,
      isOfThatDay: false,
    };
  if (!activeRoutine || !session || begunDay === undefined) return null;
  const { dayOfWeek, exercises, isOfThatDay } = session;
  const name = trainingDayDisplayName(dayOfWeek, activeRoutine.sessionNames, t);
  return { name, exercises, routine: activeRoutine, dayIndex: dayOfWeek, isOfThatDay };
}

/** What there is to train on a day, or next, and whether it was begun today. */
export function useSessionUp(preferredIso?: string): (SessionUp & { isBegun: boolean }) | null {
  const session = usePlannedSession(preferredIso);
  const isBegun = useHasWorkoutDraft(session?.routine.id, session?.dayIndex);
  return session && { ...session, isBegun };
}
