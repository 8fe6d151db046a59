import { fromIsoDate, mondayFirstIndex } from "@/domain/dates";
import type { Program, Routine, WorkoutLog } from "@/domain/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import {
  focusRoutineIdOf,
  ownProgramOf,
  plannedWeekdayIndexes,
  posterRoutine,
  trainingPosterState,
  trainingProgramId,
  weeklyDayToTrain,
} from "@/domain/training/training-poster";
import { logsByIsoDate, recentPersonalRecords, weekBowlStates } from "@/domain/training/training-week";
import { useClientUserScope } from "@/hooks/core/user-scope";
import { useReadings } from "@/hooks/readings";
import {
  useHasWorkoutDraft,
  useProgramDayStatuses,
  useWorkoutDayBegun,
} from "@/hooks/training/program-day-statuses";
import { useProgram, usePrograms } from "@/hooks/training/programs";
import { useRoutine } from "@/hooks/training/routines";
import { useWorkoutLogs } from "@/hooks/training/workout-logs";
import { useWorkoutPlansSelection } from "@/hooks/training/workout-plans-selection";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";

const WORKOUTS = 100;
const PROGRAMS = 50;

/** Everything that the Train tab shows. */
export function useTrainingOverview() {
  const { locale } = useI18n();
  const todayIso = useToday();
  const today = fromIsoDate(todayIso);
  const { userId } = useClientUserScope();
  const logsQuery = useWorkoutLogs({ limit: WORKOUTS });
  const programsQuery = usePrograms({ limit: PROGRAMS });
  const todayIndex = mondayFirstIndex(today);
  const { routinesQuery, ...weekly } = useWorkoutPlansSelection({
    previewCount: null,
    lockToPreferredDay: true,
  });
  const { activeRoutine } = weekly;
  const activeDay = weeklyDayToTrain(weekly, todayIndex, useWorkoutDayBegun(activeRoutine?.id));

  const ownProgram = ownProgramOf(asArray(programsQuery.data as Reply<Program[]>), userId);
  const hasOwnProgram = ownProgram !== null;
  const programId = trainingProgramId(ownProgram, activeRoutine);
  const programQuery = useProgram(programId);
  const programDays = asArray(unwrap(programQuery.data)?.routines);
  const rotation = useProgramDayStatuses(programDays, { enabled: programDays.length > 0 });
  const { statuses } = rotation;
  const focusRoutineId = focusRoutineIdOf(rotation.focusRoutineId, programDays, hasOwnProgram);
  const isFocusElsewhere = focusRoutineId !== null && focusRoutineId !== activeRoutine?.id;
  const focusRoutine = unwrap(useRoutine(isFocusElsewhere ? focusRoutineId : null).data as Reply<Routine>);

  const routine = posterRoutine({ focusRoutine, activeRoutine });
  const draftDay = focusRoutine ? null : activeDay?.dayOfWeek;
  const hasDraft = useHasWorkoutDraft(routine?.id, draftDay);

  const workoutLogs = asArray(logsQuery.data as Reply<WorkoutLog[]>);
  const logsByIso = logsByIsoDate(workoutLogs);
  const readings = useReadings({ logs: logsQuery, programs: programsQuery, routines: routinesQuery });

  return {
    ...readings,
    workoutLogs,
    programId,
    /** Until then the poster would offer a day that isn't up. */
    isDayLoading: programQuery.isLoading || rotation.isLoading,
    weekBowls: weekBowlStates({
      logsByIso,
      plannedWeekdayIndexes: plannedWeekdayIndexes(activeRoutine, hasOwnProgram),
      today,
    }),
    personalRecords: recentPersonalRecords(workoutLogs, locale, today),
    /** The program's day that is up, as its list names it: it may have no exercises yet. */
    focusDay: programDays.find(({ id }) => id === focusRoutineId) ?? null,
    poster: trainingPosterState({
      todayLog: logsByIso.get(todayIso)?.[0],
      todayIndex,
      activeRoutine,
      activeDay,
      hasOwnProgram,
      programDays,
      focusRoutineId,
      focusRoutine,
      isInProgress: hasDraft || statuses.get(routine?.id ?? "")?.status === "inProgress",
      locale,
    }),
  };
}

export type TrainingOverview = ReturnType<typeof useTrainingOverview>;
