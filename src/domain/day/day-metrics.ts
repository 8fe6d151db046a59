import type { DayKey } from "@/platform/today";
import { allFields } from "../all-fields";
import { parseTimestamp } from "../dates";
import type { HealthDay, SleepStage } from "../health/records";
import type { LocalizedText } from "../records";
import { asRecord } from "../values";
import type { CycleStatus } from "./cycle";

type Health = Required<HealthDay>;
export type HealthNumberField = {
  [Field in keyof Health]: Health[Field] extends number ? Field : never;
}[keyof Health];

export const HEALTH_NUMBER_FIELDS = allFields<HealthNumberField>({
  steps: true,
  activeCalories: true,
  heartRateAvg: true,
  floors: true,
  sleepMinutes: true,
  distanceKm: true,
  exerciseMinutes: true,
  restingHeartRate: true,
  hrvMs: true,
  bloodOxygenPercent: true,
  respiratoryRate: true,
  vo2Max: true,
  bodyMassKg: true,
  bodyFatPercent: true,
  wristTemperatureCelsius: true,
  mindfulMinutes: true,
  waterLiters: true,
});

/** Fields about the day itself, and those that `pickHealthFields` validates separately. */
type OtherHealthField =
  "date" | "connected" | "source" | "targetSteps" | "latest" | "menstrualFlow" | "sleepStages";

export const HEALTH_TIMESTAMP_FIELDS = allFields<
  Exclude<keyof HealthDay, HealthNumberField | OtherHealthField>
>({ sleepStart: true, sleepEnd: true });
export const MENSTRUAL_FLOW_VALUES = ["unspecified", "light", "medium", "heavy", "none"] as const;
export const SLEEP_STAGE_VALUES = ["awake", "rem", "core", "deep", "asleep"] as const;

export type DayMetricTone =
  "hydration" | "steps" | "sleep" | "activity" | "calories" | "floors" | "weight" | "cycle";

interface MetricRow {
  id: string;
  icon: string;
  tone: DayMetricTone;
  /** Whether the value comes from the phone's health platform, from the client's own logs or from either. */
  source: "health" | "manual" | "mixed";
  /** By hand, so that an empty tile invites to add one; from the health platform; or its latest reading. */
  entry: "manual" | "health" | "healthLatest";
  /** The field of a health day that carries it. */
  field?: HealthNumberField | "menstrualFlow";
  /** Not shared with the coach unless the client says so. */
  isSensitive?: true;
}

// The order of the rows is the order in which metrics show until the client arranges them.
// biome-ignore format: a table
const ROWS = [
  { id: "hydration", icon: "ph-drop", tone: "hydration", source: "mixed", entry: "manual", field: "waterLiters" },
  { id: "steps", icon: "ph-sneaker-move", tone: "steps", source: "health", entry: "health", field: "steps" },
  { id: "sleep", icon: "ph-moon", tone: "sleep", source: "mixed", entry: "manual", field: "sleepMinutes" },
  { id: "activity", icon: "ph-person-simple-run", tone: "activity", source: "manual", entry: "manual" },
  { id: "caloriesBurned", icon: "ph-fire", tone: "calories", source: "health", entry: "health", field: "activeCalories" },
  { id: "floors", icon: "ph-stairs", tone: "floors", source: "health", entry: "health", field: "floors" },
  { id: "weight", icon: "ph-scales", tone: "weight", source: "mixed", entry: "manual", field: "bodyMassKg" },
  { id: "distance", icon: "ph-map-pin", tone: "steps", source: "health", entry: "health", field: "distanceKm" },
  { id: "exerciseMinutes", icon: "ph-timer", tone: "activity", source: "health", entry: "health", field: "exerciseMinutes" },
  { id: "heartRateAvg", icon: "ph-heartbeat", tone: "calories", source: "health", entry: "health", field: "heartRateAvg" },
  { id: "restingHeartRate", icon: "ph-heart", tone: "calories", source: "health", entry: "healthLatest", field: "restingHeartRate" },
  { id: "hrv", icon: "ph-wave", tone: "sleep", source: "health", entry: "health", field: "hrvMs" },
  { id: "bloodOxygen", icon: "ph-drop-half", tone: "hydration", source: "health", entry: "health", field: "bloodOxygenPercent" },
  { id: "respiratoryRate", icon: "ph-wind", tone: "floors", source: "health", entry: "health", field: "respiratoryRate" },
  { id: "vo2Max", icon: "ph-lungs", tone: "floors", source: "health", entry: "healthLatest", field: "vo2Max" },
  { id: "bodyFat", icon: "ph-percent", tone: "weight", source: "mixed", entry: "manual", field: "bodyFatPercent" },
  { id: "wristTemperature", icon: "ph-thermometer", tone: "activity", source: "health", entry: "health", field: "wristTemperatureCelsius" },
  { id: "mindfulMinutes", icon: "ph-flower-lotus", tone: "sleep", source: "mixed", entry: "manual", field: "mindfulMinutes" },
  { id: "cycle", icon: "ph-drop-cycle", tone: "cycle", source: "mixed", entry: "manual", field: "menstrualFlow", isSensitive: true },
] as const satisfies readonly MetricRow[];

type Row = (typeof ROWS)[number];
export type DayMetricId = Row["id"];
/** What the client can enter on the Day tab. */
export type EnteredMetricId = Extract<Row, { entry: "manual" }>["id"];

export type DayMetric = MetricRow & Pick<Row, "id" | "icon">;
export const DAY_METRICS: readonly DayMetric[] = ROWS;

export const DAY_METRIC_IDS: readonly DayMetricId[] = DAY_METRICS.map(({ id }) => id);
export const DEFAULT_VISIBLE_DAY_METRICS: readonly DayMetricId[] = DAY_METRIC_IDS.slice(0, 7);
export const SENSITIVE_DAY_METRICS: readonly DayMetricId[] = DAY_METRICS.filter(
  ({ isSensitive }) => isSensitive,
).map(({ id }) => id);

/** What each metric shows on one day; null where no source has a value. */
export interface DayMetricValues extends Record<Exclude<DayMetricId, "cycle">, number | null> {
  /** A value of `MENSTRUAL_FLOW_VALUES`. */
  cycle: string | null;
  cycleStatus: CycleStatus | null;
  stepsGoal: number | null;
  activityWorkouts: { name: LocalizedText; minutes: number }[];
  sleepFromHealth: boolean;
  weightFromHealth: boolean;
  bodyFatFromHealth: boolean;
  mindfulFromHealth: boolean;
  /** The day of a value that was measured on another day than the one shown. */
  latestDates: Partial<Record<DayMetricId, DayKey>>;
}

export interface DayMetricPreferences {
  order: DayMetricId[];
  visible: DayMetricId[];
  sharedWithCoach: DayMetricId[];
}

export const isDayMetricAllowedForGender = (id: string, gender: string | null | undefined): boolean =>
  id !== "cycle" || gender === "female";

const isMetricId = (id: unknown): id is DayMetricId => DAY_METRIC_IDS.includes(id as DayMetricId);

/** Completes stored preferences with the defaults. A list that is empty on purpose stays empty. */
export function normalizeDayMetricPreferences(
  stored?: { [Key in keyof DayMetricPreferences]?: readonly unknown[] | null } | null,
): DayMetricPreferences {
  const known = (list: unknown): DayMetricId[] | null =>
    Array.isArray(list) ? list.filter(isMetricId) : null;
  const order = [...new Set([...(known(stored?.order) ?? []), ...DAY_METRIC_IDS])];
  const visible = known(stored?.visible) ?? DEFAULT_VISIBLE_DAY_METRICS;
  const shared =
    known(stored?.sharedWithCoach) ?? DAY_METRIC_IDS.filter((id) => !SENSITIVE_DAY_METRICS.includes(id));
  return {
    order,
    visible: order.filter((id) => visible.includes(id)),
    sharedWithCoach: order.filter((id) => shared.includes(id)),
  };
}

export function isValidHealthNumber(field: string, value: unknown): value is number {
  if (typeof value !== "number" || !Number.isFinite(value)) return false;
  return field === "wristTemperatureCelsius" ? value > 20 && value < 45 : value >= 0;
}

const isDateText = (value: unknown): value is string =>
  typeof value === "string" && parseTimestamp(value) !== null;
const MOST_SLEEP_STAGES = 300;

/** The valid stages of a night. Some sources send minutes by stage instead: those give null. */
export function pickSleepStages(value: unknown): SleepStage[] | null {
  if (!Array.isArray(value)) return null;
  const stages = value.flatMap((entry): SleepStage[] => {
    const { stage, start, end } = entry ?? {};
    const isUsable =
      SLEEP_STAGE_VALUES.includes(stage) &&
      isDateText(start) &&
      isDateText(end) &&
      new Date(end) > new Date(start);
    return isUsable ? [{ stage, start, end }] : [];
  });
  return stages.length > 0 ? stages.slice(0, MOST_SLEEP_STAGES) : null;
}

/** The valid fields of a day read from the health platform. */
export function pickHealthFields(day: unknown): HealthDay {
  const given = asRecord(day);
  const picked: HealthDay = {};
  for (const field of HEALTH_NUMBER_FIELDS) {
    const value = given[field];
    if (isValidHealthNumber(field, value)) picked[field] = value;
  }
  for (const field of HEALTH_TIMESTAMP_FIELDS) {
    const value = given[field];
    if (isDateText(value)) picked[field] = value;
  }
  const flow = MENSTRUAL_FLOW_VALUES.find((value) => value === given.menstrualFlow);
  if (flow) picked.menstrualFlow = flow;
  const stages = pickSleepStages(given.sleepStages);
  if (stages) picked.sleepStages = stages;
  return picked;
}
