import type { DayKey } from "@/platform/today";
import { parseDayKey } from "../dates";
import { readActivitiesFromNotes } from "../day/activities";
import type { CycleStatus } from "../day/cycle";
import type { DayMetricValues, HealthNumberField } from "../day/day-metrics";
import { readDailyLogNotesObject } from "../day/day-notes";
import { hydrationLiters } from "../day/drinks";
import type { LifestyleMetrics } from "../day/records";
import { enteredNumber, numberOrZero, roundTo } from "../numbers";
import type { Numeric } from "../records";
import { recordsIn } from "../training/lists";
import type { WorkoutLog } from "../training/records";
import type { HealthDay } from "./records";

export interface DaySources {
  healthDay?: HealthDay | null;
  /** The steps goal from the client's profile: a day stored on the phone has none. */
  targetSteps?: Numeric;
  /** What the client has logged by hand. */
  lifestyle?: LifestyleMetrics | null;
  latestWeightKg?: Numeric;
  latestWeightDate?: string | null;
  latestBodyFatPercent?: Numeric;
  latestBodyFatDate?: string | null;
  completedWorkouts?: readonly WorkoutLog[];
  cycleStatus?: CycleStatus | null;
  /** The day that the values are for. */
  todayIso?: DayKey | null;
}

interface Reading {
  value: number;
  day: DayKey | null;
}

const reading = (value: Numeric | undefined, date: string | null | undefined): Reading | null => {
  const number = enteredNumber(value);
  return number === null ? null : { value: number, day: parseDayKey(date) };
};

const newer = (health: Reading | null, measured: Reading | null): Reading | null => {
  if (!health || !measured) return health ?? measured;
  return (measured.day ?? "") > (health.day ?? "") ? measured : health;
};

const sum = (values: readonly unknown[]) =>
  values.reduce<number>((total, value) => total + numberOrZero(value), 0);

/** A logged value, where 0 means none: logging 0 is the only way to remove one. */
const loggedNumber = (value: Numeric | undefined): number | null => enteredNumber(value) || null;

/** The value of each metric on one day, from all sources. Each metric has its own order of sources. */
export function buildDayMetricValues({
  healthDay,
  targetSteps,
  lifestyle,
  latestWeightKg,
  latestWeightDate,
  latestBodyFatPercent,
  latestBodyFatDate,
  completedWorkouts = [],
  cycleStatus = null,
  todayIso = null,
}: DaySources): DayMetricValues {
  const notes = readDailyLogNotesObject(lifestyle?.notes);
  const health = (field: HealthNumberField) => enteredNumber(healthDay?.[field]);
  /** The day's own value, else the latest earlier one. */
  const latestHealth = (field: HealthNumberField): Reading | null =>
    reading(healthDay?.[field], todayIso) ??
    reading(healthDay?.latest?.[field]?.value, healthDay?.latest?.[field]?.date);

  const sleepFromHealth = health("sleepMinutes");
  const sleepHours = loggedNumber(lifestyle?.sleepHours);
  const mindfulFromHealth = health("mindfulMinutes");
  const readings = {
    weight: newer(latestHealth("bodyMassKg"), reading(latestWeightKg, latestWeightDate)),
    bodyFat: newer(latestHealth("bodyFatPercent"), reading(latestBodyFatPercent, latestBodyFatDate)),
    vo2Max: latestHealth("vo2Max"),
    restingHeartRate: latestHealth("restingHeartRate"),
  };
  const activityWorkouts = recordsIn(completedWorkouts).map(({ routine, name, duration }) => ({
    name: routine?.name ?? name ?? null,
    minutes: numberOrZero(duration),
  }));

  return {
    hydration: hydrationLiters(lifestyle, health("waterLiters")),
    steps: health("steps"),
    stepsGoal: enteredNumber(healthDay?.targetSteps ?? targetSteps),
    sleep: sleepFromHealth ?? (sleepHours === null ? null : roundTo(sleepHours * 60)),
    sleepFromHealth: sleepFromHealth !== null,
    activity:
      sum(readActivitiesFromNotes(lifestyle?.notes).map((activity) => activity?.durationMin)) +
      sum(activityWorkouts.map(({ minutes }) => minutes)),
    activityWorkouts,
    caloriesBurned: health("activeCalories"),
    floors: health("floors"),
    weight: readings.weight?.value ?? null,
    weightFromHealth: health("bodyMassKg") !== null,
    distance: health("distanceKm"),
    exerciseMinutes: health("exerciseMinutes"),
    heartRateAvg: health("heartRateAvg"),
    restingHeartRate: readings.restingHeartRate?.value ?? null,
    hrv: health("hrvMs"),
    bloodOxygen: health("bloodOxygenPercent"),
    respiratoryRate: health("respiratoryRate"),
    vo2Max: readings.vo2Max?.value ?? null,
    bodyFat: readings.bodyFat?.value ?? null,
    bodyFatFromHealth: health("bodyFatPercent") !== null,
    wristTemperature: health("wristTemperatureCelsius"),
    mindfulMinutes: mindfulFromHealth ?? loggedNumber(notes.mindfulMinutes),
    mindfulFromHealth: mindfulFromHealth !== null,
    cycle:
      notes.cycle?.period === true ? (notes.cycle.flow ?? "unspecified") : (healthDay?.menstrualFlow ?? null),
    cycleStatus,
    latestDates: Object.fromEntries(
      Object.entries(readings).flatMap(([metric, found]) =>
        found?.day && found.day !== todayIso ? [[metric, found.day]] : [],
      ),
    ),
  };
}
