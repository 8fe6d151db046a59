import { toIsoDate } from "../dates";
import { normalizeProgressRange, normalizeProgressSection, progressSectionsFor } from "./progress-sections";
import {
  buildBodyMetricCharts,
  buildMovingAverage,
  buildRangeVitalsSeries,
  buildRangeWeightSeries,
  buildWeeklyWorkoutSeries,
  buildWeightSeries,
  buildWeightTrendPath,
} from "./progress-series";

const NOW = new Date(2026, 2, 12, 18);
beforeEach(() => jest.useFakeTimers({ now: NOW }));
afterEach(() => jest.useRealTimers());

const weighed = (date: string, weight: unknown, more = {}) => ({ date, weight: weight as string, ...more });

test("weights are on the stored day, oldest first", () => {
  const entries = [
    weighed("2026-03-05T23:30:00.000Z", "81"),
    weighed("2026-03-05T00:00:00.000Z", 80),
    weighed("2026-02-01", 82),
    weighed("someday", 83),
    weighed("2026-03-06", null),
    weighed("2026-03-07", ""),
  ];
  const series = buildWeightSeries(entries, "de-DE");
  expect(series.values).toEqual([82, 80, 81]);
  expect(series.dates.map(toIsoDate)).toEqual(["2026-02-01", "2026-03-05", "2026-03-05"]);
  expect(series.labels[0]).toBe("1. Feb.");
  expect(buildWeightSeries(entries, "en-US", 2).values).toEqual([80, 81]);
  expect(buildWeightSeries(null)).toEqual({ values: [], labels: [], dates: [] });
});

test("the vitals of a range line up with its weights", () => {
  const entries = [
    weighed("2026-03-01", 81, { bodyFat: "20" }),
    weighed("2026-03-02", null, { bodyFat: 19 }),
    weighed("2026-03-03", 80),
    weighed("2025-03-03", 90),
  ];
  const vitals = buildRangeVitalsSeries(entries, "4w", "en-US", NOW, 180);
  expect(vitals.dates).toEqual(buildRangeWeightSeries(entries, "4w", "en-US", NOW).dates);
  expect(vitals).toMatchObject({ weight: [81, 80], bmi: [25, 24.7], bodyFat: [20, null] });
  expect(buildRangeVitalsSeries(entries, "all", "en-US", NOW, 0).bmi).toEqual([null, null, null]);
  expect(buildBodyMetricCharts(entries).bodyFat.values).toEqual([20, 19]);
});

test("more weights than a chart can show still reach from the first to the last, body fat among them", () => {
  const many = Array.from({ length: 1000 }, (_, index) =>
    weighed("2026-03-01", index, index % 97 === 50 ? { bodyFat: index } : {}),
  );
  const { weight, bodyFat, average } = buildRangeVitalsSeries(many, "all");
  expect([weight.length, weight[0], weight.at(-1)]).toEqual([120, 0, 999]);
  expect(bodyFat.filter((value) => value !== null)).toHaveLength(10);
  expect(weight).toEqual([...weight].sort((one, other) => one - other));
  // Each is the mean of the seven weighings up to its own, those between two points included.
  expect(average).toEqual(weight.map((value) => Math.max(value - 3, value / 2)));
});

test("an average needs ten values", () => {
  const values = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];
  expect(buildMovingAverage(values.slice(1))).toEqual([]);
  expect(buildMovingAverage(values)).toEqual([1, 1.5, 2, 2.5, 3, 3.5, 4, 5, 6, 7]);
});

test("a trend is drawn where values are close together", () => {
  expect(buildWeightTrendPath([80, 82])).toMatchObject({
    line: "0.0,80.3 300.0,15.7",
    area: "M0,96 L0.0,80.3 L300.0,15.7 L300,96 Z",
  });
  const dates = [new Date(2026, 0, 1), new Date(2026, 0, 21), new Date(2026, 0, 22)];
  expect(buildWeightTrendPath([80, 82], { dates })).toMatchObject({ line: "", area: "", points: [{}, {}] });
  expect(buildWeightTrendPath([80, 82, 82], { dates }).line.split(" ")).toHaveLength(2);
  expect(buildWeightTrendPath([80]).points).toEqual([]);
});

test("finished workouts count in their week, from Monday's midnight", () => {
  const at = (...day: [number, number, number?]) => ({ workoutDate: new Date(2026, ...day).toISOString() });
  const series = buildWeeklyWorkoutSeries(
    [at(2, 9), at(2, 8, 23), { ...at(2, 10), isCompleted: false }, at(0, 1), { workoutDate: null }],
    3,
  );
  expect(series).toEqual({ values: [0, 1, 1], labels: ["Feb 23", "Mar 2", "Mar 9"] });
});

test("each viewer gets the sections meant for them", () => {
  expect(progressSectionsFor("client")).toEqual(["health", "weight", "photos"]);
  expect(progressSectionsFor("coach")).toEqual(["weight", "photos", "muscles"]);
  expect(
    [
      ["muscles", "client"],
      ["health", "coach"],
      ["bmi", "client"],
      [undefined, "client"],
      ["photos", "coach"],
    ].map(([section, viewer]) => normalizeProgressSection(section, viewer)),
  ).toEqual(["health", "weight", "weight", "health", "photos"]);
  expect(["3m", "all", "", null, "toString"].map(normalizeProgressRange)).toEqual([
    "8w",
    "all",
    "8w",
    "8w",
    "8w",
  ]);
});
