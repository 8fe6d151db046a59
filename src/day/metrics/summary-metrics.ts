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
 * Of the metrics that the client wants to see, those that get a card: they have a value, or are logged by hand, which is
 * done there the first time too.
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

/** How far today's heart rate lies from the days before, in per cent. The last value is today's and not among them. */
export function heartTrend(today: number | null, week: readonly (number | null)[]): number | null {
  const usual = mean(week.slice(0, -1));
  if (today === null || !usual || usual <= 0) return null;
  // Halves go up, also below zero.
  return Math.round(((today - usual) / usual) * 100) + 0;
}

/** Without an average of the day, the resting rate serves. */
export const heartMetricOf = (values: Partial<DayMetricValues> | null | undefined) =>
  (values?.heartRateAvg ?? null) === null ? "restingHeartRate" : "heartRateAvg";
