import type { TextKey, Translate } from "@/i18n/translate";
import type { DayKey } from "@/platform/today";
import { dayNumber } from "../dates";
import { numberFormatFor } from "../formatters";
import { enteredNumber, numberOrZero, roundTo } from "../numbers";
import { localizedName } from "../replies";
import {
  DAY_METRICS,
  type DayMetricId,
  type DayMetricTone,
  type DayMetricValues,
  MENSTRUAL_FLOW_VALUES,
} from "./day-metrics";
import { ACTIVITY_GOAL_MINUTES, SLEEP_GOAL_HOURS } from "./goals";
import { celsiusToFahrenheit, kgToLb } from "./units";

interface Tone {
  background: string;
  ink: string;
  icon: string;
}

const tone = (icon = "brand-text"): Tone => ({ background: "surface-2", ink: "ink", icon });

/** Names of colour tokens. */
export const DAY_METRIC_TONES: Record<DayMetricTone | "sleepShort" | "sleepFair", Tone> = {
  hydration: tone(),
  steps: tone(),
  sleep: tone(),
  sleepShort: tone("danger"),
  sleepFair: tone("warning"),
  activity: tone(),
  calories: tone(),
  floors: tone(),
  weight: tone(),
  cycle: tone(),
};

export interface DayMetricDescription {
  id: DayMetricId;
  icon: string;
  tone: Tone;
  label: string;
  value: string | null;
  detail: string | null;
}

export interface DayMetricContext {
  t: Translate;
  locale: string;
  isImperial: boolean;
  /** The day being shown: older values say how old they are. */
  todayIso?: DayKey | null;
}

interface Measure {
  decimals?: number;
  /** The key of a unit's name, or a sign that every language writes alike. */
  unit?: TextKey;
  sign?: string;
  convert?: (value: number) => number;
}

const MINUTES = "minutes";

type Writing = typeof MINUTES | [Measure, Measure?];

/** The formats of plain figures: metric, then imperial where it differs. `textsOf` handles the other metrics. */
const MEASURES: Partial<Record<DayMetricId, Writing>> = {
  steps: [{}],
  caloriesBurned: [{ unit: "app.dayMetrics.units.kcal" }],
  floors: [{}],
  weight: [
    { decimals: 1, unit: "app.dayMetrics.units.kg" },
    { decimals: 1, unit: "app.dayMetrics.units.lb", convert: kgToLb },
  ],
  distance: [
    { decimals: 2, unit: "app.dayMetrics.units.km" },
    { decimals: 2, unit: "app.dayMetrics.units.mi", convert: (km) => km * 0.621371 },
  ],
  exerciseMinutes: MINUTES,
  heartRateAvg: [{ unit: "app.dayMetrics.units.bpm" }],
  restingHeartRate: [{ unit: "app.dayMetrics.units.bpm" }],
  hrv: [{ unit: "app.dayMetrics.units.ms" }],
  bloodOxygen: [{ decimals: 1, sign: "%" }],
  respiratoryRate: [{ decimals: 1, unit: "app.dayMetrics.units.breathsPerMinute" }],
  vo2Max: [{ decimals: 1, unit: "app.dayMetrics.units.vo2" }],
  bodyFat: [{ decimals: 1, sign: "%" }],
  wristTemperature: [
    { decimals: 2, sign: "°C" },
    { decimals: 2, sign: "°F", convert: celsiusToFahrenheit },
  ],
  mindfulMinutes: MINUTES,
  hydration: [
    { decimals: 2, unit: "app.counts.water.unit" },
    { unit: "app.counts.water.unitImperial", convert: (liters) => liters * 33.814 },
  ],
} satisfies Record<Exclude<DayMetricId, "sleep" | "activity" | "cycle">, Writing>;

type Texts = Partial<Pick<DayMetricDescription, "tone" | "value" | "detail">>;
type Values = Partial<DayMetricValues>;

function figure(value: number, measure: Measure, { t, locale }: DayMetricContext): string {
  const { decimals = 0, unit, sign, convert = (same) => same } = measure;
  const text = numberFormatFor(locale, { decimals }).format(roundTo(convert(value), decimals));
  return unit || sign ? `${text} ${unit ? t(unit) : sign}` : text;
}

const minutesText = (minutes: number, context: DayMetricContext): string =>
  context.t("app.day.minutesShort", { minutes: figure(minutes, {}, context) });

function sleepTexts(value: unknown, { t }: DayMetricContext): Texts {
  const slept = enteredNumber(value);
  if (slept === null) return {};
  // Rounded before it is split, or 479.6 minutes would read 7 hours and 60 minutes.
  const minutes = roundTo(slept);
  const share = minutes / 60 / SLEEP_GOAL_HOURS;
  const verdict = share < 0.75 ? "sleepShort" : share < 0.875 ? "sleepFair" : "sleep";
  return {
    value: t("app.day.sleepDurationValue", { hours: Math.floor(minutes / 60), minutes: minutes % 60 }),
    tone: DAY_METRIC_TONES[verdict],
  };
}

function activityTexts({ activity, activityWorkouts }: Values, context: DayMetricContext): Texts {
  const { t, locale } = context;
  const workouts = activityWorkouts ?? [];
  const name = workouts.length === 1 ? localizedName(workouts[0]?.name, locale) : "";
  const sessions = workouts.length > 1 ? t("app.day.activitySessions", { count: workouts.length }) : "";
  return {
    value: minutesText(numberOrZero(activity), context),
    detail:
      name || sessions || t("app.day.minutesGoal", { goal: figure(ACTIVITY_GOAL_MINUTES, {}, context) }),
  };
}

function cycleTexts({ cycle, cycleStatus }: Values, context: DayMetricContext): Texts {
  const { t } = context;
  const known = MENSTRUAL_FLOW_VALUES.find((value) => value === cycle);
  const flow = known ? t(`app.dayMetrics.cycleFlow.${known}`) : null;
  if (!cycleStatus) return { value: flow };
  const { isPeriodDay, periodDay, cycleDay, daysUntilNextPeriod: days } = cycleStatus;
  const count = (value: unknown) => figure(numberOrZero(value), {}, context);
  if (isPeriodDay) {
    return { value: t("app.dayMetrics.cycleStatus.periodDay", { day: count(periodDay) }), detail: flow };
  }
  const next = () => t("app.dayMetrics.cycleStatus.nextIn", { days: count(days), count: days });
  return {
    value: t("app.dayMetrics.cycleStatus.cycleDay", { day: count(cycleDay) }),
    detail: typeof days === "number" ? next() : null,
  };
}

function textsOf(id: DayMetricId, values: Values, context: DayMetricContext): Texts {
  if (id === "sleep") return sleepTexts(values.sleep, context);
  if (id === "activity") return activityTexts(values, context);
  if (id === "cycle") return cycleTexts(values, context);
  const value = enteredNumber(values[id]);
  const measure = MEASURES[id];
  if (value === null || !measure || (id === "hydration" && value <= 0)) return {};
  if (measure === MINUTES) return { value: minutesText(value, context) };
  const [metric, imperial = metric] = measure;
  return { value: figure(value, context.isImperial ? imperial : metric, context) };
}

/** How old a value from an earlier day is. */
function ageText(id: DayMetricId, { latestDates }: Values, { t, todayIso }: DayMetricContext): string | null {
  const measured = latestDates?.[id];
  const count = measured && todayIso ? dayNumber(todayIso) - dayNumber(measured) : 0;
  return count > 0 ? t("app.day.lastValueAge", { count }) : null;
}

/** What every screen shows for a metric of a day. */
export function describeDayMetric(
  id: DayMetricId,
  values: Values | null | undefined,
  context: DayMetricContext,
): DayMetricDescription {
  const metric = DAY_METRICS.find((row) => row.id === id);
  const texts = textsOf(id, values ?? {}, context);
  const value = texts.value ?? null;
  return {
    id,
    icon: metric?.icon ?? "",
    tone: texts.tone ?? DAY_METRIC_TONES[metric?.tone ?? "steps"],
    label: context.t(`app.dayMetrics.${id}`),
    value,
    detail: (value !== null && ageText(id, values ?? {}, context)) || (texts.detail ?? null),
  };
}
