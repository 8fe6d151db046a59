import { useState } from "react";
import { isRefusal } from "@/data/device/failure-kinds";
import { readActivitiesFromNotes } from "@/domain/day/activities";
import type { DayMetricId } from "@/domain/day/day-metrics";
import { buildDayMetricValues } from "@/domain/health/day-values";
import { enteredNumber, numberOrZero } from "@/domain/numbers";
import { activeMealPlanFrom, areDayFiguresKnown, targetsForDay } from "@/domain/nutrition/day-targets";
import { sumMealLogsMacros } from "@/domain/nutrition/macros";
import { asArray, unwrap } from "@/domain/replies";
import { workoutLogIsoDate } from "@/domain/training/workout-day";
import { useDailyHistory, useDailyLog, useHealthDay } from "@/hooks/day/daily-logs";
import { useDayMetricPreferences } from "@/hooks/day/day-metric-preferences";
import { useProgressScreenData } from "@/hooks/day/progress-data";
import { useWeekFigures } from "@/hooks/health/health-week";
import { useCurrentUser } from "@/hooks/me";
import { useAdherence, useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { hasBeenFetched, isNonNetworkError, useQueryStatus } from "@/hooks/query-status";
import { useWorkoutLogs } from "@/hooks/training/workout-logs";
import type { DayKey } from "@/platform/today";
import { sourcesOf } from "./metric-sources";
import { CYCLE_HISTORY_DAYS, cycleStatusOn } from "./period-days";

const WORKOUTS = 40;

/** Everything that the Day tab shows of one day. */
export function useDay(isoDate: DayKey) {
  const me = useCurrentUser();
  const logQuery = useDailyLog({ date: isoDate });
  const profileQuery = useNutritionProfile();
  const plansQuery = useActivePlans();
  // Prefetches what a coach's planned foods need before they can be ticked off: their card is mounted too late for it.
  // It comes after what the figures need, because a phone runs few requests at a time.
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
  const historyQuery = useDailyHistory({ days: CYCLE_HISTORY_DAYS }, { enabled: isFemale });
  const history = historyQuery.data;
  // Without the days before, the third day of a period would pass for its first.
  const cycleStatus =
    isFemale && history ? cycleStatusOn({ isoDate, lifestyle, health }, asArray(history)) : null;

  const { summary, progressQuery } = progress;
  // The profile's weight may be that of the first day, so it only replaces a measured one once the measurements have
  // loaded or failed.
  const isMeasuredKnown = hasBeenFetched(progressQuery) || progressQuery.isError;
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
  const queryStatus = useQueryStatus({
    log: logQuery,
    profile: profileQuery,
    plans: plansQuery,
    workouts,
    progress: progressQuery,
  });
  const isUnread = (name: (typeof queryStatus.unread)[number]) => queryStatus.unread.includes(name);
  // If the server refuses the request for good, there are no health data to wait for. After any other error there may
  // still be some.
  const isHealthUnread =
    !hasBeenFetched(healthQuery) && !(healthQuery.isError && isRefusal(healthQuery.error));

  const preferences = preferencesQuery.data;
  const [isRefreshing, setIsRefreshing] = useState(false);
  const refresh = async () => {
    setIsRefreshing(true);
    if (!preferences?.isKnown) void preferencesQuery.refetch();
    const shown = [logQuery, profileQuery, plansQuery, healthQuery, week];
    await Promise.all(shown.map((query) => query.refetch({ cancelRefetch: false })));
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
    ...queryStatus,
    /** The eaten amounts or their targets aren't known, so they must not be shown. */
    isUnknown: !areDayFiguresKnown(queryStatus.unread, mealLogs, targetsOfDay),
    /** There may be a value that hasn't been loaded yet: its place must not look empty. */
    isComing: (id: DayMetricId): boolean =>
      (id === "cycle" && historyQuery.isLoading) ||
      sourcesOf(id).some((source) => (source === "health" ? isHealthUnread : isUnread(source))),
    isLogRefused: isNonNetworkError(queryStatus.failures.log),
    isRefreshing,
    refresh,
    /** Null until loaded, because assumed preferences must not be saved. */
    preferences: preferences?.isKnown ? preferences : null,
    arePreferencesComing: !preferencesQuery.isError,
    readPreferences: () => preferencesQuery.refetch(),
  };
}
