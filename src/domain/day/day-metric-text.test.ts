import { DAY_METRIC_TONES, type DayMetricContext, describeDayMetric } from "./day-metric-text";
import type { DayMetricId, DayMetricValues } from "./day-metrics";

// Stands in for the dictionaries: the last word of the key, and the values it was given.
const t = (key: string, values: Record<string, unknown> = {}) =>
  [key.split(".").at(-1), ...Object.values(values)].join(" ");

const context = { t, locale: "en", isImperial: false } as DayMetricContext;
const describeAs = (
  id: DayMetricId,
  values: Partial<DayMetricValues>,
  more: Partial<DayMetricContext> = {},
) => {
  const { value, detail } = describeDayMetric(id, values, { ...context, ...more });
  return [value, detail];
};

test.each<[DayMetricId, number | null, string | null, string | null]>([
  ["hydration", 0, null, null],
  ["hydration", 1.25, "1.25 unit", "42 unitImperial"],
  ["hydration", 2, "2 unit", "68 unitImperial"],
  ["steps", 12345, "12,345", "12,345"],
  ["floors", null, null, null],
  ["caloriesBurned", 310.5, "311 kcal", "311 kcal"],
  ["weight", 80, "80 kg", "176.4 lb"],
  ["distance", 5, "5 km", "3.11 mi"],
  ["bloodOxygen", 97.25, "97.3 %", "97.3 %"],
  ["wristTemperature", 36.5, "36.5 °C", "97.7 °F"],
  ["mindfulMinutes", 12.4, "minutesShort 12", "minutesShort 12"],
])("%s of %p reads %p, or %p in imperial units", (id, value, metric, imperial) => {
  expect(describeAs(id, { [id]: value })).toEqual([metric, null]);
  expect(describeAs(id, { [id]: value }, { isImperial: true })).toEqual([imperial, null]);
});

test.each([
  [359, "5 59", "sleepShort"],
  [360, "6 0", "sleepFair"],
  [420, "7 0", "sleep"],
  [479.6, "8 0", "sleep"],
  [605, "10 5", "sleep"],
] as const)("%p minutes of sleep", (sleep, time, tone) => {
  const description = describeDayMetric("sleep", { sleep }, context);
  expect(description.value).toBe(`sleepDurationValue ${time}`);
  expect(description.tone).toBe(DAY_METRIC_TONES[tone]);
});

test("activity always has a value, and names its one workout", () => {
  const workout = { name: "Legs", minutes: 40 };
  expect(describeAs("activity", {})).toEqual(["minutesShort 0", "minutesGoal 30"]);
  expect(describeAs("activity", { activity: 40, activityWorkouts: [workout] })).toEqual([
    "minutesShort 40",
    "Legs",
  ]);
  expect(describeAs("activity", { activityWorkouts: [{ name: null, minutes: 0 }] })[1]).toBe(
    "minutesGoal 30",
  );
  expect(describeAs("activity", { activityWorkouts: [workout, workout] })[1]).toBe("activitySessions 2");
});

test("a value from another day says how old it is, if there is one", () => {
  const latestDates = { weight: "2026-03-02" };
  expect(describeAs("weight", { weight: 80, latestDates }, { todayIso: "2026-03-05" })[1]).toBe(
    "lastValueAge 3",
  );
  expect(describeAs("weight", { weight: 80, latestDates }, { todayIso: "2026-03-03" })[1]).toBe(
    "lastValueAge 1",
  );
  expect(describeAs("weight", { weight: 80, latestDates }, { todayIso: "2026-03-02" })[1]).toBeNull();
  expect(describeAs("weight", { weight: 80, latestDates })[1]).toBeNull();
  expect(describeAs("weight", { weight: null, latestDates }, { todayIso: "2026-03-05" })).toEqual([
    null,
    null,
  ]);
});

test("the cycle shows its day before its flow", () => {
  const period = { isPeriodDay: true, periodDay: 2, cycleDay: 2, daysUntilNextPeriod: 20 };
  const later = { isPeriodDay: false, periodDay: null, cycleDay: 28, daysUntilNextPeriod: 0 };
  expect(describeAs("cycle", { cycle: "heavy", cycleStatus: period })).toEqual(["periodDay 2", "heavy"]);
  expect(describeAs("cycle", { cycle: null, cycleStatus: period })).toEqual(["periodDay 2", null]);
  expect(describeAs("cycle", { cycleStatus: later })).toEqual(["cycleDay 28", "nextIn 0 0"]);
  expect(describeAs("cycle", { cycle: "none" })).toEqual(["none", null]);
  expect(describeAs("cycle", {})).toEqual([null, null]);
});
