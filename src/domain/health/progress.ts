import type { DayKey } from "@/platform/today";
import { parseTimestamp } from "../dates";
import type { Measurement } from "../day/records";
import { enteredNumber, roundTo } from "../numbers";
import { asArray, progressMeasurements, type Reply, unwrap } from "../replies";
import type { WorkoutLog } from "../training/records";
import {
  type MeasurementDay,
  measurementDayKey,
  mergeMeasurementsByDay,
  newestMeasurementsFirst,
} from "./measurement-days";

export interface ProgressSummary {
  /** Kilograms between the first and the last weighing. */
  weightChange?: number | null;
  latestWeight?: number | null;
  /** Finished workouts of all time. */
  workoutCount?: number;
  /** Workouts of this month: the finished ones, all, and the finished share in percent. */
  workoutsCompleted?: number;
  workoutsTotal?: number;
  complianceRate?: number | null;
}

/** A client's progress, as the server answers it and the device builds it. */
export interface ClientProgress {
  summary: ProgressSummary;
  measurements: Measurement[];
  workoutLogs: WorkoutLog[];
}

export interface ProgressView {
  /** One entry a day, newest first. */
  measurements: MeasurementDay[];
  workoutLogs: WorkoutLog[];
  summary: ProgressSummary & {
    latestWeightDate: DayKey | null;
    latestBodyFat: number | null;
    latestBodyFatDate: DayKey | null;
  };
}

function latestOf(days: readonly MeasurementDay[], field: "weight" | "bodyFat") {
  let latest: { value: number; day: DayKey } | null = null;
  for (const entry of days) {
    const value = enteredNumber(entry[field]);
    const day = measurementDayKey(entry.date);
    if (value !== null && (latest === null || day > latest.day)) latest = { value, day };
  }
  return { value: latest?.value ?? null, day: latest?.day || null };
}

/** What every progress screen reads of a reply. */
export function progressView(reply: Reply<Partial<ClientProgress>>): ProgressView {
  const { summary, workoutLogs } = unwrap(reply) ?? {};
  const measurements = mergeMeasurementsByDay(progressMeasurements(reply));
  const weight = latestOf(measurements, "weight");
  const bodyFat = latestOf(measurements, "bodyFat");
  return {
    measurements,
    workoutLogs: asArray(workoutLogs),
    summary: {
      ...summary,
      latestWeightDate: weight.day,
      latestBodyFat: bodyFat.value,
      latestBodyFatDate: bodyFat.day,
    },
  };
}

const newestFirst = <Item>(items: readonly Item[], timeOf: (item: Item) => Date | null): Item[] =>
  items
    .map((item) => ({ item, time: timeOf(item)?.getTime() ?? 0 }))
    .sort((a, b) => b.time - a.time)
    .map(({ item }) => item);

const isDone = ({ isCompleted, status }: WorkoutLog) => isCompleted === true || status === "completed";

/** The progress of a client whose records are on the device. */
export function progressFromRecords(
  measurements: readonly Measurement[],
  logs: readonly WorkoutLog[],
  today: Date,
): ClientProgress {
  const sorted = newestMeasurementsFirst(measurements);
  const weights = sorted.flatMap(({ weight }) => enteredNumber(weight) ?? []);
  const [latestWeight = null] = weights;
  const firstWeight = weights.length > 1 ? weights.at(-1) : undefined;

  const workoutLogs = newestFirst(
    logs.map((log) => ({ ...log, workoutDate: log.workoutDate ?? log.date })),
    ({ workoutDate }) => parseTimestamp(workoutDate),
  );
  const monthStart = new Date(today.getFullYear(), today.getMonth(), 1);
  const ofMonth = workoutLogs.filter(({ workoutDate }) => (parseTimestamp(workoutDate) ?? 0) >= monthStart);
  const completed = ofMonth.filter(isDone).length;
  return {
    measurements: sorted,
    workoutLogs,
    summary: {
      latestWeight,
      weightChange:
        latestWeight === null || firstWeight === undefined ? null : roundTo(latestWeight - firstWeight, 2),
      workoutCount: workoutLogs.filter(isDone).length,
      workoutsCompleted: completed,
      workoutsTotal: ofMonth.length,
      complianceRate: ofMonth.length > 0 ? roundTo((completed * 100) / ofMonth.length) : null,
    },
  };
}
