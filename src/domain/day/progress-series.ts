import { now as currentTime } from "@/platform/clock";
import { parseTimestamp, parseWallTime, shiftedDate, startOfWeekMonday } from "../dates";
import { dateFormatFor } from "../formatters";
import { enteredNumber, numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import { asArray } from "../replies";
import type { WorkoutLog } from "../training/records";
import { isProgressRange, PROGRESS_RANGES } from "./progress-sections";
import type { Measurement, ProgressPhoto } from "./records";

const DAY_MS = 86_400_000;

type Entries = readonly Measurement[] | null | undefined;

export interface ChartSeries {
  values: number[];
  labels: string[];
}

export interface WeightSeries extends ChartSeries {
  dates: Date[];
}

export interface VitalsSeries {
  labels: string[];
  dates: Date[];
  weight: number[];
  /** The mean of each weight and the six before it; empty where there are too few. */
  average: number[];
  bmi: (number | null)[];
  bodyFat: (number | null)[];
}

interface Point {
  date: Date;
  value: number;
  entry: Measurement;
}

/** The entries that have the field and a date, oldest first. */
function pointsOf(entries: Entries, field: keyof Measurement): Point[] {
  return asArray(entries)
    .flatMap((entry): Point[] => {
      const value = enteredNumber(entry?.[field]);
      const date = entry?.date ? parseWallTime(entry.date) : parseTimestamp(entry?.createdAt);
      return value === null || !date ? [] : [{ date, value, entry }];
    })
    .sort((a, b) => a.date.getTime() - b.date.getTime());
}

const labelsOf = (dates: readonly Date[], dateLocale: string): string[] => {
  const format = dateFormatFor(dateLocale, { month: "short", day: "numeric" });
  return dates.map((date) => format.format(date));
};

const latest = <Item>(items: readonly Item[], most: number): Item[] =>
  items.slice(Math.max(0, items.length - most));

function weightSeries(points: readonly Point[], dateLocale: string): WeightSeries {
  const dates = points.map(({ date }) => date);
  return { values: points.map(({ value }) => value), labels: labelsOf(dates, dateLocale), dates };
}

export const buildWeightSeries = (entries: Entries, dateLocale = "en-US", maxPoints = 12): WeightSeries =>
  weightSeries(latest(pointsOf(entries, "weight"), maxPoints), dateLocale);

const since = (points: readonly Point[], days: number | null, now: Date | number) =>
  days === null ? points : points.filter(({ date }) => date.getTime() >= Number(now) - days * DAY_MS);

export const PERIOD_DAYS: Readonly<Record<string, number>> = { week: 7, month: 30, quarter: 90, year: 365 };

// Ready for use: no screen needs it yet.
export const buildPeriodWeightSeries = (
  entries: Entries,
  period = "month",
  dateLocale = "en-US",
  now: Date | number = currentTime(),
): WeightSeries =>
  weightSeries(latest(since(pointsOf(entries, "weight"), PERIOD_DAYS[period] ?? 30, now), 60), dateLocale);

/**
 * Downsamples the points to as many as a chart can show, over the whole range. With only the latest ones, daily weights
 * would show the same four months for half a year, a year and all the time.
 */
function thinned<One extends Point>(points: readonly One[], most: number): One[] {
  if (points.length <= most) return [...points];
  const placeOf = (index: number) => Math.round((index * (points.length - 1)) / (most - 1));
  return Array.from({ length: most }, (_, index) => index).flatMap((index) => {
    const stretch = points.slice(placeOf(index), index === 0 ? 1 : placeOf(index + 1));
    // Prefers a point with body fat: it is measured seldom, and shows only beside the weight of its day.
    return stretch.find(({ entry }) => enteredNumber(entry.bodyFat) !== null) ?? stretch.slice(0, 1);
  });
}

const inRange = (entries: Entries, rangeKey: string, now: Date | number): readonly Point[] => {
  const days = isProgressRange(rangeKey) ? PROGRESS_RANGES[rangeKey] : null;
  return since(pointsOf(entries, "weight"), days, now);
};

// Ready for use: no screen needs it yet.
export const buildRangeWeightSeries = (
  entries: Entries,
  rangeKey = "8w",
  dateLocale = "en-US",
  now: Date | number = currentTime(),
): WeightSeries => weightSeries(thinned(inRange(entries, rangeKey, now), 120), dateLocale);

/** Weight, body-mass index and body fat at the same dates of a range. */
export function buildRangeVitalsSeries(
  entries: Entries,
  rangeKey = "8w",
  dateLocale = "en-US",
  now: Date | number = currentTime(),
  heightCm: unknown = null,
  maxPoints = 120,
): VitalsSeries {
  const all = inRange(entries, rangeKey, now);
  // Averaged before downsampling: afterwards the points of a long range lie weeks apart.
  const averages = buildMovingAverage(all.map(({ value }) => value));
  const points = thinned(
    all.map((point, index) => ({ ...point, average: averages[index] })),
    maxPoints,
  );
  const { values, labels, dates } = weightSeries(points, dateLocale);
  const height = numberOrZero(heightCm) / 100;
  return {
    labels,
    dates,
    weight: values,
    average: points.flatMap(({ average }) => average ?? []),
    bmi: values.map((weight) => (height > 0 ? roundTo(weight / height ** 2, 1) : null)),
    bodyFat: points.map(({ entry }) => enteredNumber(entry.bodyFat)),
  };
}

/** The mean of each value and those before it; nothing for fewer than ten values, which show no trend. */
export function buildMovingAverage(values: readonly unknown[], window = 7): number[] {
  const numbers = asArray(values).map(numberOrZero);
  if (numbers.length < 10) return [];
  return numbers.map((_, index) => {
    const run = numbers.slice(Math.max(0, index + 1 - window), index + 1);
    return run.reduce((sum, value) => sum + value, 0) / run.length;
  });
}

export interface TrendPoint {
  x: number;
  y: number;
  value: number;
  index: number;
}

// Ready for use: no screen needs it yet.
/** A trend drawn as paths: the first stretch of two or more values without a long gap. */
export function buildWeightTrendPath(
  values: readonly unknown[],
  { width = 300, height = 96, padding = 6, gapDays = 14, dates = [] as readonly (Date | null)[] } = {},
): { line: string; area: string; points: TrendPoint[] } {
  const kept = asArray(values).flatMap((value, index) => {
    const number = numberBlankAsZero(value);
    return number === null ? [] : [{ value: number, date: dates[index] }];
  });
  if (kept.length < 2) return { line: "", area: "", points: [] };

  const numbers = kept.map(({ value }) => value);
  const least = Math.min(...numbers);
  const span = Math.max(Math.max(...numbers) - least, 1);
  const extent = Math.max(...numbers) - least + 0.3 * span;
  const points = numbers.map((value, index) => ({
    x: (index * width) / (numbers.length - 1),
    y: height - ((value - least + 0.15 * span) / extent) * (height - 2 * padding) - padding,
    value,
    index,
  }));

  const runs: TrendPoint[][] = [[]];
  for (const point of points) {
    const before = kept[point.index - 1]?.date;
    const date = kept[point.index]?.date;
    if (before && date && date.getTime() - before.getTime() > gapDays * DAY_MS) runs.push([]);
    runs.at(-1)?.push(point);
  }
  const drawn = (runs.find((run) => run.length > 1) ?? []).map(
    ({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`,
  );
  if (drawn.length === 0) return { line: "", area: "", points };
  const area = [`M0,${height}`, ...drawn.map((point) => `L${point}`), `L${width},${height}`, "Z"].join(" ");
  return { line: drawn.join(" "), area, points };
}

export const BODY_METRIC_KEYS = ["waist", "hips", "chest", "arms", "thighs", "bodyFat"] as const;

export type BodyMetricKey = (typeof BODY_METRIC_KEYS)[number];

// Ready for use: no screen needs it yet.
export function buildBodyMetricCharts(
  entries: Entries,
  dateLocale = "en-US",
): Record<BodyMetricKey, ChartSeries> {
  const chart = (key: BodyMetricKey) => {
    const { values, labels } = weightSeries(pointsOf(entries, key), dateLocale);
    return [key, { values, labels }] as const;
  };
  return Object.fromEntries(BODY_METRIC_KEYS.map(chart)) as Record<BodyMetricKey, ChartSeries>;
}

const datedLogs = (logs: readonly WorkoutLog[] | null | undefined) =>
  asArray(logs).flatMap((log) => {
    const date = parseTimestamp(log?.workoutDate);
    return date ? [{ date, isDone: log.isCompleted !== false }] : [];
  });

// Ready for use: no screen needs it yet.
/** 1 for each workout that was finished and 0 for the others, oldest first. */
export const buildWorkoutCompletionSeries = (
  logs: readonly WorkoutLog[] | null | undefined,
  maxPoints = 14,
): number[] =>
  latest(
    datedLogs(logs).sort((a, b) => a.date.getTime() - b.date.getTime()),
    maxPoints,
  ).map(({ isDone }) => Number(isDone));

/** Finished workouts per week, up to the current one. */
export function buildWeeklyWorkoutSeries(
  logs: readonly WorkoutLog[] | null | undefined,
  weekCount = 8,
  dateLocale = "en-US",
): ChartSeries {
  const thisWeek = startOfWeekMonday(new Date(currentTime()));
  const mondays = Array.from({ length: weekCount }, (_, index) =>
    startOfWeekMonday(shiftedDate(thisWeek, 7 * (index + 1 - weekCount))),
  );
  const weeks = datedLogs(logs)
    .filter(({ isDone }) => isDone)
    .map(({ date }) => startOfWeekMonday(date).getTime());
  return {
    values: mondays.map((monday) => weeks.filter((week) => week === monday.getTime()).length),
    labels: labelsOf(mondays, dateLocale),
  };
}

export interface DatedPhoto extends ProgressPhoto {
  date?: string;
  measurementId?: string;
}

export const flattenMeasurementPhotos = (measurements: readonly Measurement[]): DatedPhoto[] =>
  asArray(measurements).flatMap((measurement) =>
    asArray(measurement?.photos).map((photo) => ({
      ...photo,
      date: measurement.date,
      measurementId: measurement.id,
    })),
  );
