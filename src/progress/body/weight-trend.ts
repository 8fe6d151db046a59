import { buildRangeVitalsSeries } from "@/domain/day/progress-series";
import { labelsWithYear } from "@/domain/formatters";
import { roundTo } from "@/domain/numbers";
import type { ProgressSectionProps } from "../section-props";

/** The weights of the chosen range and their change. */
export function weightTrend({
  measurements,
  rangeKey,
  dateLocale,
  heightCm,
}: Pick<ProgressSectionProps, "measurements" | "rangeKey" | "dateLocale" | "heightCm">) {
  const series = buildRangeVitalsSeries(measurements, rangeKey, dateLocale, undefined, heightCm);
  const first = series.weight[0] ?? null;
  const current = series.weight.at(-1) ?? null;
  return {
    ...series,
    labels: labelsWithYear(series.dates, dateLocale) ?? series.labels,
    current,
    // Rounded before it is rated as a trend: 40 grams are none.
    change: first === null || current === null ? null : roundTo(current - first, 1),
  };
}

export type WeightTrend = ReturnType<typeof weightTrend>;
