import { type Query, useQueryClient } from "@tanstack/react-query";
import { queryKeys } from "@/data/server/query-keys";
import type { DailyLog } from "@/domain/day/records";
import {
  type HealthWeekDay,
  healthWeekDays,
  type WeightPoint,
  weekEndingOn,
  weightPoints,
  workoutDays,
} from "@/domain/health/week";
import { enteredNumber } from "@/domain/numbers";
import { activeMealPlanFrom, targetsForDay } from "@/domain/nutrition/day-targets";
import type { Macros } from "@/domain/nutrition/records";
import { asArray, unwrap } from "@/domain/replies";
import type { DayKey } from "@/platform/today";
import { keyMatches } from "@/sync/cache/key-match";
import { memoizeByIdentity } from "../core/memoize";
import { useClientUserScope } from "../core/user-scope";
import { useDailyHistory, useDailyLog, useHealthDays } from "../day/daily-logs";
import { useProgressScreenData } from "../day/progress-data";
import { useNutritionProfile } from "../nutrition/nutrition";
import { useActivePlans } from "../nutrition/plans";
import { hasBeenFetched } from "../query-status";

export interface HealthWeek {
  /** Seven days, oldest first; the last is the one asked for. */
  dates: DayKey[];
  days: HealthWeekDay[];
  /** The last day's targets, used for all seven. */
  targets: Macros;
  stepsGoal: number | null;
  /** Every day with a finished workout, not only those of the week. */
  workoutDates: ReadonlySet<DayKey>;
  /** Measured weights of the last 90 days, oldest first. */
  weightPoints: WeightPoint[];
  profileWeightKg: number | null;
  isConnected: boolean;
  isLoading: boolean;
  isRefetching: boolean;
  /** Everything has been fetched once. Before that, "no workouts" may only mean that they are still loading. */
  isComplete: boolean;
  /** Something failed to load and isn't cached either, so the figures based on it mean nothing. */
  isFailed: boolean;
  refetch: () => Promise<void>;
}

const HISTORY = { days: 8 };
const workoutDaysOf = memoizeByIdentity(workoutDays);
// The queries that `refetch` covers besides failed ones. Plans and account hardly change while the week is on screen.
const READ_AGAIN = [
  ["integrations", "health", "day", "range"],
  ["daily-logs", "history"],
  queryKeys.nutritionProfile,
  ["clients", "progress"],
];

const isDue = ({ queryKey, state }: Query): boolean =>
  READ_AGAIN.some((pattern) => keyMatches(queryKey, pattern)) ||
  (state.status === "error" && !hasBeenFetched(state));

/** The day's own log: the history may be older, or missing. Null until it has been fetched. */
function useLogOf(date: DayKey): DailyLog | null {
  const { data, dataUpdatedAt } = useDailyLog({ date });
  return dataUpdatedAt > 0 ? unwrap(data) : null;
}

/** Everything that week cards show of the seven days that end on the given one. */
export function useWeekFigures(isoDate: DayKey): Omit<HealthWeek, "isRefetching"> {
  const client = useQueryClient();
  const dates = weekEndingOn(isoDate);
  const health = useHealthDays(dates);
  const history = useDailyHistory(HISTORY);
  const lastLog = useLogOf(isoDate);
  const profile = useNutritionProfile();
  const plans = useActivePlans();
  const { userId, meQuery } = useClientUserScope();
  const progress = useProgressScreenData(userId, { ownData: true });

  // Outside the figures below, so that those are recomputed only when a reply has changed.
  const [phone] = health;
  const unread = [history, profile, plans, progress.progressQuery, meQuery].filter(
    (query) => !hasBeenFetched(query),
  );
  const isComplete = phone?.data !== undefined && unread.length === 0;
  const isFailed =
    unread.some(({ isError }) => isError) || Boolean(phone?.isError && phone.data === undefined);

  const healthDays = health.map(({ data }) => unwrap(data));
  const connected = healthDays.find((day) => day?.connected);
  const plan = activeMealPlanFrom(plans.data);
  const weight = enteredNumber(unwrap(profile.data)?.weightKg) ?? 0;
  return {
    dates,
    days: healthWeekDays(dates, healthDays, asArray(history.data), lastLog),
    targets: targetsForDay({ plan, profile: profile.data, isoDate }).targets,
    stepsGoal: connected ? enteredNumber(connected.targetSteps ?? unwrap(profile.data)?.targetSteps) : null,
    workoutDates: workoutDaysOf(progress.workoutLogs),
    weightPoints: weightPoints(progress.measurements, isoDate),
    profileWeightKg: weight > 0 ? weight : null,
    isConnected: connected !== undefined,
    isLoading: history.isLoading || Boolean(health[0]?.isLoading),
    isComplete,
    isFailed,
    refetch: () => client.refetchQueries({ type: "active", predicate: isDue }, { cancelRefetch: false }),
  };
}

/** The same with `isRefetching`, which re-renders the component at every refetch. */
export function useHealthWeek(isoDate: DayKey): HealthWeek {
  const { isRefetching } = useDailyHistory(HISTORY);
  return { ...useWeekFigures(isoDate), isRefetching };
}
