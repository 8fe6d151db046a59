import type { ReactElement } from "react";
import { describeDayMetric } from "@/domain/day/day-metric-text";
import { DAY_METRICS, type DayMetricId } from "@/domain/day/day-metrics";
import { isImperialUnits } from "@/domain/day/units";
import { numberFormatFor } from "@/domain/formatters";
import { enteredNumber } from "@/domain/numbers";
import { useDisplayUnits } from "@/hooks/display-units";
import type { HealthWeek } from "@/hooks/health/health-week";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import type { IconName } from "@/ui/icon-names";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";
import type { HealthChipProps } from "../cards/HealthChip";
import { HealthMetricCard } from "../cards/HealthMetricCard";
import { WeekBars } from "../charts/WeekBars";
import { WeekDayLabels } from "../charts/WeekDayLabels";
import { WeekLine } from "../charts/WeekLine";
import { averageChip } from "./chips";

type NumericMetricId = Exclude<DayMetricId, "cycle">;
export type Series = (number | null)[];

/** What all cards of the overview share: the week's data, the language, the units, and functions that render cards. */
export function useOverview(read: HealthWeek, today: DayKey) {
  // Leaves out the state of the queries, whose changes needn't render the cards again.
  const { dates, days, targets, stepsGoal, workoutDates, weightPoints, profileWeightKg } = read;
  const week = { dates, days, targets, stepsGoal, workoutDates, weightPoints, profileWeightKg };
  const { t, locale } = useI18n();
  const isImperial = isImperialUnits(useDisplayUnits());
  const isDark = useIsDark();

  const color = (token: Parameters<typeof semanticColor>[0]) => semanticColor(token, isDark);
  const colors = {
    brand: color("brand"),
    quiet: color("ink-2"),
    warm: color("recovery-partial"),
  };
  const whole = (value: number) => numberFormatFor(locale).format(value);
  const tenths = (value: number) => numberFormatFor(locale, { decimals: 1 }).format(value);
  const labels = <WeekDayLabels dates={week.dates} todayIso={today} />;

  const seriesOf = (id: NumericMetricId): Series => week.days.map(({ values }) => enteredNumber(values[id]));
  const textOn = (id: NumericMetricId) => (index: number) =>
    describeDayMetric(id, week.days[index]?.values, { t, locale, isImperial }).value;
  const iconOf = (id: NumericMetricId) => DAY_METRICS.find((metric) => metric.id === id)?.icon as IconName;
  const last = week.days.length - 1;

  interface Bars {
    title: string;
    icon: IconName;
    color: string;
    series: Series;
    goal?: number | null;
    textFor: (index: number) => string | null;
    chip: HealthChipProps | null;
  }

  /** Today's figure over a bar for each day. */
  const bars = ({ title, icon, color: accent, series, goal, textFor, chip }: Bars): ReactElement => (
    <HealthMetricCard
      key={title}
      title={title}
      icon={icon}
      accent={accent}
      value={textFor(last)}
      valueForDay={textFor}
      dates={week.dates}
      chart={<WeekBars values={series} goal={goal} color={accent} />}
      labels={labels}
      chip={chip}
    />
  );

  /** The same for a metric of the day. */
  const metricBars = (
    id: NumericMetricId,
    accent: string,
    rest: { goal?: number | null; chip: HealthChipProps | null },
  ): ReactElement =>
    bars({
      title: t(`app.dayMetrics.${id}`),
      icon: iconOf(id),
      color: accent,
      series: seriesOf(id),
      textFor: textOn(id),
      ...rest,
    });

  /** The newest figure of the week over a line. */
  const line = (
    id: NumericMetricId,
    accent: string,
    average: (value: number) => string = tenths,
    chip?: HealthChipProps,
  ): ReactElement => {
    const series = seriesOf(id);
    const newest = series.findLastIndex((value) => value !== null);
    return (
      <HealthMetricCard
        key={id}
        title={t(`app.dayMetrics.${id}`)}
        icon={iconOf(id)}
        accent={accent}
        value={newest < 0 ? null : textOn(id)(newest)}
        valueForDay={textOn(id)}
        dates={week.dates}
        chart={<WeekLine values={series} color={accent} />}
        labels={labels}
        chip={chip ?? averageChip(series, average, t)}
      />
    );
  };

  /** Line cards for those metrics that have a value this week. */
  const knownLines = (
    ids: readonly NumericMetricId[],
    accent: string,
    average?: (value: number) => string,
  ): ReactElement[] =>
    ids.filter((id) => seriesOf(id).some((value) => value !== null)).map((id) => line(id, accent, average));

  return {
    t,
    locale,
    isImperial,
    week,
    colors,
    whole,
    tenths,
    labels,
    seriesOf,
    bars,
    metricBars,
    line,
    knownLines,
  };
}

export type Overview = ReturnType<typeof useOverview>;
