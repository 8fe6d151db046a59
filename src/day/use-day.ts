import { useState } from "react";
import { isRefusal } from "@/data/device/failure-kinds";
import { readActivitiesFromNotes } from "@/domain/day/activities";
import { computeCycleStatus } from "@/domain/day/cycle";
import type { DayMetricId } from "@/domain/day/day-metrics";
import { buildDayMetricValues } from "@/domain/health/day-values";
import { enteredNumber, numberOrZero } from "@/domain/numbers";
import { activeMealPlanFrom, areDayFiguresKnown, targetsForDay } from "@/domain/nutrition/day-targets";
import { sumMealLogsMacros } from "@/domain/nutrition/macros";
import { asArray, unwrap } from "@/domain/replies";
import { workoutLogIsoDate } from "@/domain/training/workout-day";
import { oncePer } from "@/hooks/core/once-per";
import { useDailyHistory, useDailyLog, useHealthDay } from "@/hooks/day/daily-logs";
import { useDayMetricPreferences } from "@/hooks/day/day-metric-preferences";
import { useProgressScreenData } from "@/hooks/day/progress-data";
import { useWeekFigures } from "@/hooks/health/health-week";
import { useCurrentUser } from "@/hooks/me";
import { useAdherence, useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { isRead, isRefused, useReadings } from "@/hooks/readings";
import { useWorkoutLogs } from "@/hooks/training/workout-logs";
import type { DayKey } from "@/platform/today";
import { sourcesOf } from "./metric-sources";
import { isPeriodToday, loggedPeriodDays } from "./period-days";

const periodDaysOf = oncePer(loggedPeriodDays);
const HISTORY_DAYS = 90;
const WORKOUTS = 40;

/** Everything that the Day tab shows of one day. */
export function useDay(isoDate: DayKey) {
  const me = useCurrentUser();
  const logQuery = useDailyLog({ date: isoDate });
  const profileQuery = useNutritionProfile();
  const plansQuery = useActivePlans();
  // A coach's planned foods can't be ticked off before it is known which are eaten. Their card comes too late to ask, and
  // a phone has few requests at a time: what the figures need goes first.
  useAdherence({ date: isoDate }, { enabled: Boolean(me?.hasCoach), notifyOnChangeProps: [] });
  const healthQuery = useHealthDay(isoDate);
  const week = useWeekFigures(isoDate);
  const hasStarted = !logQuery.isLoading && !profileQuery.isLoading;
  const progress = useProgressScreenData(me?.id, { enabled: Boolean(me?.id) && hasStarted, ownData: true });
  const workouts = useWorkoutLogs({ limit: WORKOUTS });
  const preferencesQuery = useDayMetricPreferences();

  const log = unwrap(logQuery.data);
  const profile = unwrap(profileQuery.data);
  const health = unwrap(healthQuery.data);
  const lifestyle = log?.lifestyleMetrics ?? null;
  const mealLogs = asArray(log?.mealLogs);
  const plan = activeMealPlanFrom(plansQuery.data);
  const gender = profile?.gender ?? null;

  const isFemale = gender === "female";
  const history = useDailyHistory({ days: HISTORY_DAYS }, { enabled: isFemale }).data;
  // Without the days before, the third day of a period would pass for its first.
  const knownDays = isFemale && history ? periodDaysOf(asArray(history)) : null;
  const periodDates = knownDays?.filter((day) => day !== isoDate) ?? [];
  if (isPeriodToday(lifestyle, health)) periodDates.push(isoDate);
  const cycleStatus = knownDays && computeCycleStatus({ todayIso: isoDate, periodDates });

  const { summary, progressQuery } = progress;
  // That of the first day, perhaps: it stands in for a measured one only once it is known that there is none.
  const isMeasuredKnown = isRead(progressQuery) || progressQuery.isError;
  const profileWeight = isMeasuredKnown ? numberOrZero(profile?.weightKg) : 0;
  const values = buildDayMetricValues({
    healthDay: health,
    targetSteps: profile?.targetSteps,
    lifestyle,
    latestWeightKg: enteredNumber(summary?.latestWeight) ?? (profileWeight > 0 ? profileWeight : null),
    latestWeightDate: summary?.latestWeightDate,
    latestBodyFatPercent: summary?.latestBodyFat,
    latestBodyFatDate: summary?.latestBodyFatDate,
    completedWorkouts: asArray(workouts.data).filter(
      (workout) => workout.isCompleted === true && workoutLogIsoDate(workout) === isoDate,
    ),
    cycleStatus,
    todayIso: isoDate,
  });

  const targetsOfDay = { plan, profile: profileQuery.data, isoDate };
  const readings = useReadings({
    log: logQuery,
    profile: profileQuery,
    plans: plansQuery,
    workouts,
    progress: progressQuery,
  });
  const isUnread = (name: (typeof readings.unread)[number]) => readings.unread.includes(name);
  // A phone that can't tell of any health data has told all it knows; a server that doesn't answer has told nothing.
  const isHealthUnread = !isRead(healthQuery) && !(healthQuery.isError && isRefusal(healthQuery.error));

  const preferences = preferencesQuery.data;
  const [isRefreshing, setIsRefreshing] = useState(false);
  const refresh = async () => {
    setIsRefreshing(true);
    if (!preferences?.isKnown) void preferencesQuery.refetch();
    const shown = [logQuery, profileQuery, plansQuery, healthQuery, week];
    await Promise.all(shown.map((reading) => reading.refetch({ cancelRefetch: false })));
    setIsRefreshing(false);
  };

  return {
    values,
    week,
    health,
    lifestyle,
    mealLogs,
    plan,
    gender,
    isFemale,
    eaten: sumMealLogsMacros(mealLogs),
    ...targetsForDay(targetsOfDay),
    loggedActivityCalories: readActivitiesFromNotes(lifestyle?.notes).reduce(
      (sum, activity) => sum + numberOrZero(activity?.kcal),
      0,
    ),
    ...readings,
    /** What was eaten beside its targets would be invented. */
    isUnknown: !areDayFiguresKnown(readings.unread, mealLogs, targetsOfDay),
    /** There may be a figure that isn't here yet: its place must not look empty. */
    isComing: (id: DayMetricId): boolean =>
      sourcesOf(id).some((source) => (source === "health" ? isHealthUnread : isUnread(source))),
    isLogRefused: isRefused(readings.failures.log),
    isRefreshing,
    refresh,
    /** Null until they were read: what is only guessed must not be saved. */
    preferences: preferences?.isKnown ? preferences : null,
    arePreferencesComing: !preferencesQuery.isError,
    readPreferences: () => preferencesQuery.refetch(),
  };
}
