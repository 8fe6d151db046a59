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
import { keyMatches } from "../core/key-match";
import { oncePer } from "../core/once-per";
import { useClientUserScope } from "../core/user-scope";
import { useDailyHistory, useDailyLog, useHealthDays } from "../day/daily-logs";
import { useProgressScreenData } from "../day/progress-data";
import { useNutritionProfile } from "../nutrition/nutrition";
import { useActivePlans } from "../nutrition/plans";
import { isRead } from "../readings";

export interface HealthWeek {
  /** Seven days, oldest first; the last is the one asked for. */
  dates: DayKey[];
  days: HealthWeekDay[];
  /** Those of the last day, for all seven. */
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
  /** Everything has been read once. Before that, "no workouts" may only mean that they aren't here yet. */
  isComplete: boolean;
  /** Something could not be read and isn't known from before either: what the week shows of it means nothing. */
  isFailed: boolean;
  refetch: () => Promise<void>;
}

const HISTORY = { days: 8 };
const workoutDaysOf = oncePer(workoutDays);
// Plans and account hardly change while someone looks at the week.
const READ_AGAIN = [
  ["integrations", "health", "day", "range"],
  ["daily-logs", "history"],
  queryKeys.nutritionProfile,
  ["clients", "progress"],
];

const isDue = ({ queryKey, state }: Query): boolean =>
  READ_AGAIN.some((pattern) => keyMatches(queryKey, pattern)) || (state.status === "error" && !isRead(state));

/** The log of the day itself: the history may have been read before it, or not at all. Null for an unread day. */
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

  // Before the figures, not among them: so those are worked out anew only when a reply has changed.
  const [phone] = health;
  const unread = [history, profile, plans, progress.progressQuery, meQuery].filter((query) => !isRead(query));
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

/** The same for whoever also shows that the week is being read again: they are drawn anew for that. */
export function useHealthWeek(isoDate: DayKey): HealthWeek {
  const { isRefetching } = useDailyHistory(HISTORY);
  return { ...useWeekFigures(isoDate), isRefetching };
}
