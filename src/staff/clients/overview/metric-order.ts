import type { DayMetricDescription } from "@/domain/day/day-metric-text";
import type { DayMetricId } from "@/domain/day/day-metrics";

/** The metrics that matter most to a coach. */
const FIRST: readonly DayMetricId[] = [
  "steps",
  "sleep",
  "activity",
  "hydration",
  "caloriesBurned",
  "restingHeartRate",
  "heartRateAvg",
  "weight",
  "exerciseMinutes",
  "distance",
];

const rankOf = ({ id }: Pick<DayMetricDescription, "id">) => {
  const place = FIRST.indexOf(id);
  return place < 0 ? FIRST.length : place;
};

/** Metrics with a value before those without, then in the order of `FIRST`, then in the client's own order. */
export const sortMetrics = <Metric extends Pick<DayMetricDescription, "id" | "value">>(
  metrics: readonly Metric[],
): Metric[] =>
  [...metrics].sort((a, b) => Number(a.value === null) - Number(b.value === null) || rankOf(a) - rankOf(b));
