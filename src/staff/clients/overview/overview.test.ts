import type { DayMetricId } from "@/domain/day/day-metrics";
import { type Translate, translate } from "@/i18n/translate";
import { sortMetrics } from "./metric-order";
import { overviewFigures } from "./overview-figures";
import { stepsGoalLabel } from "./steps-goal-label";
import { trendPath } from "./trend-path";

const CLIENT = { id: "mia", complianceRate: 40, workoutsCompleted: 4, workoutsTotal: 10 };

test.each([
  ["no progress yet", undefined, { compliance: 40, workouts: "4/10", weight: "—" }],
  ["a progress without figures", { summary: {} }, { compliance: null, workouts: "—", weight: "—" }],
  [
    "a total without anything done",
    { summary: { workoutsTotal: 12, complianceRate: 0, latestWeight: 81.25 } },
    { compliance: 0, workouts: "0/12", weight: "81.3" },
  ],
  ["a count alone", { data: { summary: { workoutsTotal: 0, workoutCount: 3 } } }, { workouts: "3" }],
])("with %s a client's figures are those known", (_, reply, figures) => {
  expect(overviewFigures(CLIENT, reply, "en")).toMatchObject(figures);
});

test("a single value is no trend, and unfinished workouts aren't listed", () => {
  const done = (id: number) => ({ id: String(id), workoutDate: "2020-01-01", isCompleted: id !== 2 });
  const { weights, weeks, latestWorkouts } = overviewFigures(
    CLIENT,
    { measurements: [{ date: "2026-01-02", weight: 80 }], workoutLogs: [1, 2, 3, 4, 5, 6, 7].map(done) },
    "en",
  );
  expect([weights, weeks]).toEqual([null, null]);
  expect(latestWorkouts.map(({ id }) => id)).toEqual(["1", "3", "4", "5", "6"]);
});

test("a weight that was corrected on its day leaves no spike", () => {
  const weighed = (date: string, weight: number, createdAt: string) => ({ date, weight, createdAt });
  const measurements = [
    weighed("2026-01-03", 82.4, "2026-01-03T09:00:00Z"),
    weighed("2026-01-03", 825, "2026-01-03T08:00:00Z"),
    weighed("2026-01-02", 82.6, "2026-01-02T08:00:00Z"),
  ];
  expect(overviewFigures(CLIENT, { measurements }, "en").weights).toEqual([82.6, 82.4]);
});

test.each([
  ["from zero", [0, 2], true, "M0 30C50 30 50 6 100 6"],
  ["from the lowest value", [80, 82, 81], false, "M0 30C25 30 25 6 50 6C75 6 75 18 100 18"],
  ["flat at the top", [3, 3], true, "M0 6C50 6 50 6 100 6"],
  ["flat at the bottom", [3, 3], false, "M0 30C50 30 50 30 100 30"],
])("a line runs %s", (_, values, isZeroBased, path) => {
  expect(trendPath(values, 100, isZeroBased)).toBe(path);
});

test("metrics with a value come first, then those that tell a coach most", () => {
  const metric = (id: DayMetricId, value: string | null = null) => ({ id, value });
  const shared = [
    metric("floors"),
    metric("weight", "80 kg"),
    metric("vo2Max"),
    metric("steps"),
    metric("sleep", "7 h"),
  ];
  expect(sortMetrics(shared).map(({ id }) => id)).toEqual(["sleep", "weight", "steps", "floors", "vo2Max"]);
});

test("the steps goal has a neutral label until it is loaded", () => {
  const t: Translate = (key, params) => translate("ar", key, params);
  const labels = [undefined, 10_000].map((goal) => stepsGoalLabel(goal, t, "ar"));
  expect(labels).toEqual(["هدف الخطوات", "الهدف 10,000 خطوة"]);
});
