import type { DayKey } from "@/platform/today";
import { parseTimestamp, toIsoDate } from "../dates";
import { numberBlankAsZero, roundTo } from "../numbers";
import { isObject } from "../values";
import type { HealthDay } from "./records";

/** One day as read from the phone's health store: only fields that have a value. */
export type HealthSyncDay = HealthDay & { date: DayKey };
export type HealthField = keyof HealthDay;

interface ValueRow {
  /** The path of the value in the store's response. */
  at: readonly string[];
  field: HealthField;
  decimals?: number;
  /** How many of the store's units make one of ours. */
  per?: number;
}

// biome-ignore format: a table
export const DAILY_TOTALS = [
  { type: "Steps", field: "steps", at: ["COUNT_TOTAL"] },
  { type: "ActiveCaloriesBurned", field: "activeCalories", at: ["ACTIVE_CALORIES_TOTAL", "inKilocalories"] },
  { type: "Distance", field: "distanceKm", at: ["DISTANCE", "inKilometers"], decimals: 2 },
  { type: "FloorsClimbed", field: "floors", at: ["FLOORS_CLIMBED_TOTAL"] },
  { type: "ExerciseSession", field: "exerciseMinutes", at: ["EXERCISE_DURATION_TOTAL", "inSeconds"], per: 60 },
  { type: "Hydration", field: "waterLiters", at: ["VOLUME_TOTAL", "inLiters"], decimals: 2 },
  { type: "HeartRate", field: "heartRateAvg", at: ["BPM_AVG"] },
  { type: "RestingHeartRate", field: "restingHeartRate", at: ["BPM_AVG"] },
] as const satisfies readonly (ValueRow & { type: string })[];

// biome-ignore format: a table
export const SINGLE_READINGS = [
  { type: "OxygenSaturation", field: "bloodOxygenPercent", of: "average", at: ["percentage"], decimals: 1 },
  { type: "RespiratoryRate", field: "respiratoryRate", of: "average", at: ["rate"], decimals: 1 },
  { type: "Weight", field: "bodyMassKg", of: "latest", at: ["weight", "inKilograms"], decimals: 1 },
  { type: "BodyFat", field: "bodyFatPercent", of: "latest", at: ["percentage"], decimals: 1 },
  { type: "Vo2Max", field: "vo2Max", of: "latest", at: ["vo2MillilitersPerMinuteKilogram"], decimals: 1 },
] as const satisfies readonly (ValueRow & { type: string; of: "average" | "latest" })[];

export const SLEEP = {
  type: "SleepSession",
  fields: ["sleepMinutes", "sleepStart", "sleepEnd", "sleepStages"],
} as const satisfies { type: string; fields: readonly HealthField[] };

/** Everything that the app asks to read, in the order in which the phone lists it. */
export const HEALTH_RECORD_TYPES = [
  ...DAILY_TOTALS.map(({ type }) => type),
  ...SINGLE_READINGS.map(({ type }) => type),
  SLEEP.type,
];

/** The UTC offset where a value was recorded; not every app stores it. */
export interface ZoneOffset {
  totalSeconds?: number;
}

/**
 * The local day where a value was recorded. By the phone's current time zone, the nights of a journey would move after
 * the flight home, and two could share a day.
 */
export function dayWhere(moment: Date, offset: ZoneOffset | null | undefined): DayKey {
  const seconds = numberBlankAsZero(offset?.totalSeconds);
  if (seconds === null) return toIsoDate(moment);
  return new Date(moment.getTime() + seconds * 1000).toISOString().slice(0, 10);
}

/** The values of one type of record, by day. */
export type ValuesByDay = ReadonlyMap<DayKey, HealthDay>;

/** The value at a path; null if it is missing, no number, or not above zero. */
function figureAt(source: unknown, path: readonly string[]): number | null {
  const found = path.reduce<unknown>((held, key) => (isObject(held) ? held[key] : undefined), source);
  // Some versions of the store wrap a percentage.
  const number = numberBlankAsZero(isObject(found) ? found.value : found);
  return number !== null && number > 0 ? number : null;
}

function put(days: Map<DayKey, HealthDay>, day: DayKey, value: number, row: ValueRow): void {
  const rounded = roundTo(value / (row.per ?? 1), row.decimals);
  if (rounded > 0) days.set(day, { [row.field]: rounded });
}

/** Sums and averages that the store has formed itself, by local day. */
export function totalsByDay(
  row: ValueRow,
  buckets: readonly { startTime?: string; result?: unknown }[],
): ValuesByDay {
  const days = new Map<DayKey, HealthDay>();
  for (const { startTime, result } of buckets) {
    const value = figureAt(result, row.at);
    if (startTime && value !== null) put(days, startTime.slice(0, 10), value, row);
  }
  return days;
}

/** The day's last reading, or the mean of all. */
export function readingsByDay(
  row: ValueRow & { of: "average" | "latest" },
  records: readonly { time?: string; zoneOffset?: ZoneOffset | null }[],
): ValuesByDay {
  const readings = new Map<DayKey, { time: number; value: number }[]>();
  for (const record of records) {
    const value = figureAt(record, row.at);
    const time = parseTimestamp(record.time);
    if (value === null || !time) continue;
    const day = dayWhere(time, record.zoneOffset);
    const ofDay = readings.get(day) ?? [];
    ofDay.push({ time: time.getTime(), value });
    readings.set(day, ofDay);
  }
  const days = new Map<DayKey, HealthDay>();
  for (const [day, ofDay] of readings) {
    const latest = ofDay.reduce((last, next) => (next.time >= last.time ? next : last)).value;
    const mean = ofDay.reduce((sum, { value }) => sum + value, 0) / ofDay.length;
    put(days, day, row.of === "latest" ? latest : mean, row);
  }
  return days;
}

/** Merges the values of each day; a day without any is left out. */
export function joinDays(days: readonly DayKey[], read: readonly ValuesByDay[]): HealthSyncDay[] {
  return days.flatMap((date) => {
    const values: HealthDay = Object.assign({}, ...read.map((values) => values.get(date)));
    return Object.keys(values).length > 0 ? [{ date, ...values }] : [];
  });
}
