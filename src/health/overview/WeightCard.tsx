import { fromIsoDate } from "@/domain/dates";
import { kgToLb } from "@/domain/day/units";
import { dateFormatFor, PLUS_SIGN } from "@/domain/formatters";
import type { WeightPoint } from "@/domain/health/week";
import { enteredNumber, roundTo } from "@/domain/numbers";
import { HealthMetricCard } from "../cards/HealthMetricCard";
import { TrendDateLabels } from "../charts/TrendDateLabels";
import { TrendLine } from "../charts/TrendLine";
import type { Overview } from "./use-overview";

/** Weights as they were measured, else those of the week's days. */
function pointsOf({ weightPoints, days }: Overview["week"]): WeightPoint[] {
  if (weightPoints.length > 0) return weightPoints;
  return days.flatMap(({ date, values }) => {
    const value = enteredNumber(values.weight);
    return value === null ? [] : [{ time: fromIsoDate(date).setHours(12), value }];
  });
}

export function WeightCard({ overview }: { overview: Overview }) {
  const { t, locale, week, colors, tenths, isImperial } = overview;
  const points = pointsOf(week);
  const first = points[0];
  const latest = points.at(-1)?.value ?? week.profileWeightKg;
  const unit = t(isImperial ? "app.dayMetrics.units.lb" : "app.dayMetrics.units.kg");
  const inUnit = (kilograms: number) => roundTo(isImperial ? kgToLb(kilograms) : kilograms, 1);
  const written = (kilograms: number) => `${tenths(inUnit(kilograms))} ${unit}`;

  const change = first && points.length > 1 ? (latest ?? 0) - first.value : null;
  const since = first
    ? dateFormatFor(locale, { day: "numeric", month: "short" }).format(new Date(first.time))
    : "";
  return (
    <HealthMetricCard
      title={t("app.dayMetrics.weight")}
      icon="ph-scales"
      accent={colors.warm}
      value={latest === null ? null : written(latest)}
      chart={<TrendLine points={points} color={colors.warm} />}
      labels={<TrendDateLabels points={points} />}
      chip={{
        label:
          change === null
            ? t("mobile.health.chips.logTwice")
            : t("mobile.health.chips.since", {
                value: `${inUnit(change) > 0 ? PLUS_SIGN : ""}${written(change)}`,
                date: since,
              }),
      }}
    />
  );
}
