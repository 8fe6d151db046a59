import { fromIsoDate } from "@/domain/dates";
import type { HealthDay } from "@/domain/health/records";
import { healthWeekDays, weekEndingOn } from "@/domain/health/week";
import type { HealthWeek } from "@/hooks/health/health-week";
import { Case, useCalls } from "@/ui/workbench/Case";
import type { HealthConnectionView } from "../use-health-connection";
import { HealthWeekView } from "./HealthWeekView";

const TODAY = "2026-05-06";
const DATES = weekEndingOn(TODAY);

const EMPTY: Omit<HealthWeek, "refetch"> = {
  dates: DATES,
  days: healthWeekDays(DATES, [], []),
  targets: { calories: 2200, protein: 165, carbs: 240, fat: 70 },
  stepsGoal: null,
  workoutDates: new Set(),
  weightPoints: [],
  profileWeightKg: null,
  isConnected: false,
  isLoading: false,
  isRefetching: false,
  isComplete: true,
  isFailed: false,
};

/** Steps at, above and far below the goal, a day without any value, a short night today, and every rare metric. */
const HEALTH_DAYS: (HealthDay | null)[] = [
  { steps: 123_456, sleepMinutes: 480, heartRateAvg: 70, floors: 12, distanceKm: 102.45, hrvMs: 48 },
  { steps: 10_000, sleepMinutes: 455, heartRateAvg: 70, floors: 0, distanceKm: 7, mindfulMinutes: 10 },
  null,
  { steps: 40, sleepMinutes: 300, heartRateAvg: 70, wristTemperatureCelsius: 36.4, bodyFatPercent: 17.5 },
  { steps: 9400, sleepMinutes: 439.5, exerciseMinutes: 30, activeCalories: 12_345, vo2Max: 42.3 },
  { steps: 8400, exerciseMinutes: 95, activeCalories: 480, restingHeartRate: 56, bloodOxygenPercent: 97 },
  { steps: 6500, sleepMinutes: 419, exerciseMinutes: 12, restingHeartRate: 58, respiratoryRate: 14.2 },
].map((day) => day && { connected: true, ...day });

const meal = (calories: number, protein: number, carbs: number, fat: number) => ({
  mealLogs: [{ id: "meal", foods: [{ id: "food", calories, protein, carbs, fat }] }],
});
const LOGS = [
  { logDate: DATES[6], lifestyleMetrics: { waterLiters: 1.25 }, ...meal(2450, 165, 150, 90) },
  { logDate: DATES[5], lifestyleMetrics: { waterLiters: 3 }, ...meal(2200, 120, 260, 55) },
  { logDate: DATES[3], ...meal(1700, 98, 190, 60) },
];

const FILLED: typeof EMPTY = {
  ...EMPTY,
  days: healthWeekDays(DATES, HEALTH_DAYS, LOGS),
  stepsGoal: 10_000,
  workoutDates: new Set(DATES.filter((_, index) => index % 3 === 0)),
  weightPoints: [82.4, 82.9, 82.1, 81.9].map((value, index) => ({
    time: fromIsoDate(DATES[index * 2] ?? TODAY).getTime(),
    value,
  })),
  isConnected: true,
};

/** A week as no demo account has it, and the three faces that stand in for one. */
export default function HealthWeekBench() {
  const calls = useCalls();
  const refetch = async () => calls("refetch")();
  const connection: HealthConnectionView = {
    isChecking: false,
    isConnected: false,
    isUnconnected: true,
    isUnknown: false,
    isInstallNeeded: false,
    isConnecting: false,
    lastSyncAt: null,
    connect: async () => calls("connect")(),
    check: calls("check"),
  };
  const faces = {
    filled: FILLED,
    empty: EMPTY,
    failed: { ...EMPTY, isFailed: true },
    loading: { ...EMPTY, isComplete: false },
  };
  return Object.entries(faces).map(([name, week]) => (
    <Case key={name} name={name}>
      <HealthWeekView week={{ ...week, refetch }} today={TODAY} connection={connection} />
    </Case>
  ));
}
