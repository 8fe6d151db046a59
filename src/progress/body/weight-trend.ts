import { daysBetween } from "@/domain/dates";
import { buildRangeVitalsSeries } from "@/domain/day/progress-series";
import { dateFormatFor } from "@/domain/formatters";
import { roundTo } from "@/domain/numbers";
import type { ProgressSectionProps } from "../section-props";

const LONG_DAYS = 300;

/** What the weights of the chosen range say. */
export function weightTrend({
  measurements,
  rangeKey,
  dateLocale,
  heightCm,
}: Pick<ProgressSectionProps, "measurements" | "rangeKey" | "dateLocale" | "heightCm">) {
  const series = buildRangeVitalsSeries(measurements, rangeKey, dateLocale, undefined, heightCm);
  const [firstDay] = series.dates;
  // "Dec 26" to "Dec 24" would read as two days.
  const isLong = (daysBetween(firstDay, series.dates.at(-1)?.getTime()) ?? 0) > LONG_DAYS;
  const months = dateFormatFor(dateLocale, { month: "short" });
  const monthOf = (date: Date) => `${months.format(date)} ’${String(date.getFullYear()).slice(-2)}`;
  const first = series.weight[0] ?? null;
  const current = series.weight.at(-1) ?? null;
  return {
    ...series,
    labels: isLong ? series.dates.map(monthOf) : series.labels,
    current,
    // Rounded before anybody judges it: 40 grams are no trend.
    change: first === null || current === null ? null : roundTo(current - first, 1),
  };
}

export type WeightTrend = ReturnType<typeof weightTrend>;
