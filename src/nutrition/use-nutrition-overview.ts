import { useQueryClient } from "@tanstack/react-query";
import { useSyncExternalStore } from "react";
import { queryKeys } from "@/data/server/query-keys";
import { parseDayKey } from "@/domain/dates";
import { hydrationLiters } from "@/domain/day/drinks";
import type { DailyLog } from "@/domain/day/records";
import {
  activeMealPlanFrom,
  areDayFiguresKnown,
  isCoachsPlan,
  pastMealPlanFrom,
  targetsForDay,
} from "@/domain/nutrition/day-targets";
import { sumMealLogsMacros } from "@/domain/nutrition/macros";
import { posterStateFor } from "@/domain/nutrition/next-meal";
import { minutesOfDay, plannedMealEntries } from "@/domain/nutrition/planned-meals";
import type { MealLog } from "@/domain/nutrition/records";
import {
  currentWeekDays,
  dayStateFor,
  type NutritionDayState,
  type WeekDay,
} from "@/domain/nutrition/week-days";
import { asArray, unwrap } from "@/domain/replies";
import { useTabDay } from "@/frame/page/use-tab-day";
import { useShellFacts } from "@/frame/shell-context";
import { memoizeByIdentity } from "@/hooks/core/memoize";
import { useDailyHistory, useDailyLog, useHealthDay } from "@/hooks/day/daily-logs";
import { useAdherence, useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { isNonNetworkError, useQueryStatus } from "@/hooks/query-status";
import { now } from "@/platform/clock";
import { refresh } from "@/sync/cache/refresh";

const MINUTE_MS = 60_000;
/** Enough to include this week's Monday on any day. */
const HISTORY_DAYS = 8;

const logsByDay = memoizeByIdentity(
  (history: readonly DailyLog[]) => new Map(history.map((log) => [parseDayKey(log?.logDate), log])),
);

const readMinute = () => minutesOfDay(new Date(now()));
function everyMinute(listener: () => void): () => void {
  const timer = setInterval(listener, MINUTE_MS);
  return () => clearInterval(timer);
}

/** A day of the week as its bowl shows it. */
export interface NutritionWeekDay extends WeekDay {
  isToday: boolean;
  /** Null until the log of that day is loaded. */
  mealLogs: MealLog[] | null;
  targetCalories: number;
  state: NutritionDayState;
}

/** Everything that the Nutrition tab shows of today and its week. */
export function useNutritionOverview() {
  const client = useQueryClient();
  const todayIso = useTabDay();
  const nowMinutes = useSyncExternalStore(everyMinute, readMinute);
  const { hasCoach } = useShellFacts();
  const plansQuery = useActivePlans();
  const logQuery = useDailyLog({ date: todayIso });
  const adherenceQuery = useAdherence({ date: todayIso });
  const historyQuery = useDailyHistory({ days: HISTORY_DAYS });
  const profileQuery = useNutritionProfile();
  const health = unwrap(useHealthDay(todayIso).data);
  const queryStatus = useQueryStatus({
    log: logQuery,
    plans: plansQuery,
    profile: profileQuery,
    history: historyQuery,
  });

  const plan = activeMealPlanFrom(plansQuery.data);
  const log = unwrap(logQuery.data);
  const mealLogs = asArray(log?.mealLogs);
  const lifestyle = log?.lifestyleMetrics ?? null;
  const entries = plannedMealEntries({
    meals: plan?.meals,
    isoDate: todayIso,
    adherenceRow: adherenceQuery.data,
    mealLogs,
  });
  const profile = profileQuery.data;
  const today = targetsForDay({ plan, profile, isoDate: todayIso });

  const history = historyQuery.data ? logsByDay(asArray(historyQuery.data)) : null;
  const weekDays = currentWeekDays(todayIso).map((day): NutritionWeekDay => {
    const { iso } = day;
    const isToday = iso === todayIso;
    const known = isToday ? mealLogs : history && asArray(history.get(iso)?.mealLogs);
    const planThen = iso < todayIso ? pastMealPlanFrom(plansQuery.data, iso) : plan;
    const targetCalories = targetsForDay({ plan: planThen, profile, isoDate: iso }).targets.calories;
    const state = dayStateFor({ isoDate: iso, todayIso, mealLogs: known, targetCalories });
    return { ...day, isToday, mealLogs: known, targetCalories, state };
  });

  // These keys include the supplements, which are shown on the same tab.
  const refetch = () => refresh(client, [queryKeys.plansAll, queryKeys.dailyLogsAll, queryKeys.nutritionAll]);

  return {
    ...queryStatus,
    /** For the rings, which only show today and don't wait for the week. */
    isUnknown: !areDayFiguresKnown(queryStatus.unread, mealLogs, { plan, profile, isoDate: todayIso }),
    isLogRefused: isNonNetworkError(queryStatus.failures.log),
    todayIso,
    hasCoach,
    plan,
    isPlanKnown: plansQuery.data !== undefined,
    fromCoach: isCoachsPlan(plan),
    entries,
    poster: posterStateFor({ hasPlan: plan !== null, hasCoach, entries, nowMinutes }),
    targets: today.targets,
    areTargetsFromPlan: today.isFromPlan,
    eaten: sumMealLogsMacros(mealLogs),
    weekDays,
    mealLogs,
    waterLiters:
      hydrationLiters(lifestyle, health?.waterLiters) || (queryStatus.unread.includes("log") ? null : 0),
    refetch,
  };
}
