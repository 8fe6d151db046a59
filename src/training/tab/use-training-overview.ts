import { idInList } from "@/data/device/programs/stable-ids";
import { fromIsoDate, mondayFirstIndex } from "@/domain/dates";
import {
  plannedWeekdayIndexes,
  posterRoutine,
  trainingPosterState,
  weeklyDayToTrain,
} from "@/domain/training/training-poster";
import {
  hasLiftedWeight,
  logsByIsoDate,
  recentPersonalRecords,
  weekBowlStates,
} from "@/domain/training/training-week";
import { useQueryStatus } from "@/hooks/query-status";
import { useNextProgramDay } from "@/hooks/training/next-program-day";
import { useWorkoutInProgress } from "@/hooks/training/program-day-statuses";
import { useTrainTabWorkouts } from "@/hooks/training/recent-workouts";
import { useWorkoutPlansSelection } from "@/hooks/training/workout-plans-selection";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";

/** Everything that the Train tab shows. */
export function useTrainingOverview() {
  const { locale } = useI18n();
  const todayIso = useToday();
  const today = fromIsoDate(todayIso);
  const { query: logsQuery, logs: workoutLogs, toBeat } = useTrainTabWorkouts();
  const todayIndex = mondayFirstIndex(today);
  const { routinesQuery, ...weekly } = useWorkoutPlansSelection({
    previewCount: null,
    lockToPreferredDay: true,
  });
  const { activeRoutine } = weekly;
  const activeDay = weeklyDayToTrain(weekly, weekly.begunDay);
  const program = useNextProgramDay(activeRoutine);
  const { programsQuery, programId, programDays, hasOwnProgram, focusRoutineId, focusRoutine } = program;
  const routine = posterRoutine({ focusRoutine, activeRoutine });
  const draftDay = focusRoutine ? null : activeDay?.dayOfWeek;
  const begun = useWorkoutInProgress(routine?.id, draftDay);

  const logsByIso = logsByIsoDate(workoutLogs);
  const todayLog = logsByIso.get(todayIso)?.[0];
  const queryStatus = useQueryStatus({ logs: logsQuery, programs: programsQuery, routines: routinesQuery });

  return {
    ...queryStatus,
    workoutLogs,
    /** The workouts that a new record has to beat; null until all of them are loaded. */
    workoutsToBeat: toBeat,
    programId,
    /** While true, the poster might offer the wrong day. */
    isDayLoading: program.isLoading || weekly.begunDay === undefined,
    weekBowls: weekBowlStates({
      logsByIso,
      plannedWeekdayIndexes: plannedWeekdayIndexes(activeRoutine, hasOwnProgram),
      today,
    }),
    hasLifted: hasLiftedWeight(workoutLogs),
    personalRecords: toBeat && recentPersonalRecords(toBeat, locale, today),
    listedDay: program.listedDay,
    poster: trainingPosterState({
      // The program may still list a day that was just sent by its old id.
      todayLog: todayLog && { ...todayLog, routineId: idInList(programDays, todayLog.routineId) },
      todayIndex,
      activeRoutine,
      activeDay,
      hasOwnProgram,
      programDays,
      focusRoutineId,
      focusRoutine,
      isInProgress: begun !== null || program.statuses.get(routine?.id ?? "")?.status === "inProgress",
      hasDoneSet: begun?.hasDoneSet === true,
      locale,
    }),
  };
}

export type TrainingOverview = ReturnType<typeof useTrainingOverview>;
