import type { DayMetricId } from "@/domain/day/day-metrics";
import { workoutLogIsoDate } from "@/domain/training/workout-day";
import { moved } from "./edit/metric-draft";
import { extraHealthMetricIdsFor, heartTrend } from "./metrics/summary-metrics";
import { isPeriodToday, loggedPeriodDays } from "./period-days";
import { burnedCalories } from "./rings/DayNutritionRing";
import { halfRingShape } from "./rings/half-ring-shape";
import { headPlace } from "./rings/ring-shape";

test.each([
  ["down past hidden and pinned ones", "steps", 1, ["hydration", "hrv", "cycle", "sleep", "steps"]],
  ["up past hidden and pinned ones", "hrv", -1, ["hydration", "hrv", "cycle", "sleep", "steps"]],
  ["down from the end, without effect", "hrv", 1, ["hydration", "steps", "cycle", "sleep", "hrv"]],
  ["up to a pinned place, without effect", "steps", -1, ["hydration", "steps", "cycle", "sleep", "hrv"]],
] as const)("a metric is moved %s", (_name, id, step, expected) => {
  const order: DayMetricId[] = ["hydration", "steps", "cycle", "sleep", "hrv"];
  expect(moved(order, id, step, { pinned: ["hydration", "sleep"], gender: "male" })).toEqual(expected);
});

test.each([
  [62, [60, null, 60, 60, 60, 60, 500], 3],
  [39, [40, 40, 40, 40, 40, 40, 39], -2],
  [60, [60, 60, 60, 60, 60, 60, 60], 0],
  [60, [null, null, null, null, null, null, 60], null],
  [null, [60, 60, 60, 60, 60, 60, null], null],
])("a heart rate of %s is, after the week %j, %s per cent off the average", (today, week, percent) => {
  expect(heartTrend(today, week)).toBe(percent);
});

test("metrics not in the summary have cards if they have or can get a value, the cycle only for women", () => {
  const cardsOf = (gender: string) =>
    extraHealthMetricIdsFor(["steps", "cycle", "floors", "hrv"], {
      gender,
      values: { steps: 900, floors: null, hrv: 0 },
      onPressMetric: { cycle: () => undefined },
    });
  expect(cardsOf("male")).toEqual(["hrv"]);
  expect(cardsOf("female")).toEqual(["cycle", "hrv"]);
});

test("the client's own entry of a period overrides the health platform", () => {
  const notes = (period: boolean) => ({ notes: JSON.stringify({ cycle: { period } }) });
  expect(isPeriodToday(notes(false), { menstrualFlow: "heavy" })).toBe(false);
  expect(isPeriodToday(notes(true), { menstrualFlow: "none" })).toBe(true);
  expect(isPeriodToday(null, { menstrualFlow: "light" })).toBe(true);
  expect(isPeriodToday(null, { menstrualFlow: "none" })).toBe(false);
});

test.each([
  ["a mistaken day that was corrected the next day", { 10: true, 11: false }, []],
  ["a single day without a correction", { 10: true, 12: false }, [10]],
  ["a period that ends", { 10: true, 11: true, 12: false }, [10, 11]],
  ["a last day after days that weren't logged", { 3: true, 10: true, 11: false }, [3, 10]],
  ["a mistaken day between two periods", { 2: true, 10: true, 11: false, 28: true }, [2, 28]],
])("the period days of %s", (_what, said, expected) => {
  const history = Object.entries(said).map(([day, period]) => ({
    logDate: `2026-05-${day.padStart(2, "0")}`,
    lifestyleMetrics: { notes: JSON.stringify({ cycle: { period } }) },
  }));
  expect(loggedPeriodDays(history).map((day) => Number(day.slice(-2)))).toEqual(expected);
});

test("burned calories are never counted twice", () => {
  expect(burnedCalories({ connected: true, activeCalories: 500 }, 350)).toBe(500);
  expect(burnedCalories({ connected: false, activeCalories: 500 }, 350)).toBe(350);
});

test("the head of a half ring starts again on the second lap, mirrored with the reading direction", () => {
  const at = (filled: number, isMirrored = false) => {
    const place = headPlace(halfRingShape(0, isMirrored), filled);
    return place && [Math.round(place.x), Math.round(place.y)];
  };
  expect(at(0.005)).toBeNull();
  expect(at(1)).toEqual([14, 287]);
  expect(at(1.5)).toEqual([151, 150]);
  expect(at(1.5, true)).toEqual([13, 150]);
  expect(at(2)).toEqual([14, 287]);
});

test("the first date that a workout has decides on its day, even if it can't be read", () => {
  expect(workoutLogIsoDate({ createdAt: new Date(2026, 4, 4, 23, 30).toISOString() })).toBe("2026-05-04");
  expect(workoutLogIsoDate({ workoutDate: "soon", completedAt: "2026-05-04T10:00:00Z" })).toBeNull();
});
