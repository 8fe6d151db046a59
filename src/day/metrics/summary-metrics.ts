import {
  DAY_METRIC_IDS,
  type DayMetricId,
  type DayMetricValues,
  isDayMetricAllowedForGender,
} from "@/domain/day/day-metrics";

const IN_SUMMARY = [
  "hydration",
  "sleep",
  "activity",
  "steps",
  "heartRateAvg",
  "weight",
  "bodyFat",
] as const satisfies readonly DayMetricId[];

/** Always in the summary, so never a card of their own. */
export const DAY_SUMMARY_METRIC_IDS: readonly DayMetricId[] = IN_SUMMARY;
export type ExtraMetricId = Exclude<DayMetricId, (typeof IN_SUMMARY)[number]>;

interface ExtraMetrics {
  gender?: string | null;
  values: Partial<DayMetricValues>;
  onPressMetric?: Partial<Record<DayMetricId, unknown>>;
}

/**
 * The chosen metrics that get a card: those with a value, and those logged by hand, because the first value is logged
 * on the card, too.
 */
export const extraHealthMetricIdsFor = (
  ids: readonly DayMetricId[],
  { gender = null, values, onPressMetric = {} }: ExtraMetrics,
): DayMetricId[] =>
  ids.filter(
    (id) =>
      !DAY_SUMMARY_METRIC_IDS.includes(id) &&
      DAY_METRIC_IDS.includes(id) &&
      isDayMetricAllowedForGender(id, gender) &&
      ((values[id] ?? null) !== null || onPressMetric[id] !== undefined),
  );

const mean = (values: readonly (number | null)[]): number | null => {
  const known = values.filter((value) => value !== null);
  return known.length > 0 ? known.reduce((sum, value) => sum + value, 0) / known.length : null;
};

/**
 * The deviation of today's heart rate from the average of the days before, in percent. The last value of the week is
 * today's, and left out.
 */
export function heartTrend(today: number | null, week: readonly (number | null)[]): number | null {
  const usual = mean(week.slice(0, -1));
  if (today === null || !usual || usual <= 0) return null;
  // Halves are rounded up, even below zero. Adding 0 turns -0 into 0.
  return Math.round(((today - usual) / usual) * 100) + 0;
}

/** The day's average, or else the resting rate. */
export const heartMetricOf = (values: Partial<DayMetricValues> | null | undefined) =>
  (values?.heartRateAvg ?? null) === null ? "restingHeartRate" : "heartRateAvg";
