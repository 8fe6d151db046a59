import { View } from "react-native";
import { describeDayMetric } from "@/domain/day/day-metric-text";
import type { DayMetricId, DayMetricValues } from "@/domain/day/day-metrics";
import { ACTIVITY_GOAL_MINUTES } from "@/domain/day/goals";
import { isImperialUnits } from "@/domain/day/units";
import { enteredNumber } from "@/domain/numbers";
import { type PageVisit, useSettledItems } from "@/frame/page/use-page-visit";
import { HealthMetricCard } from "@/health/cards/HealthMetricCard";
import { HealthMetricGrid } from "@/health/cards/HealthMetricGrid";
import { WeekBars } from "@/health/charts/WeekBars";
import { WeekDayLabels } from "@/health/charts/WeekDayLabels";
import { WeekLine } from "@/health/charts/WeekLine";
import { useDisplayUnits } from "@/hooks/display-units";
import type { HealthWeek } from "@/hooks/health/health-week";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import type { IconName } from "@/ui/icon-names";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { type SemanticName, semanticColor } from "@/ui/theme/tokens";
import type { IsComing, MetricActions } from "./DayHealthList";
import { DayMetricTile } from "./DayMetricTile";
import { type ExtraMetricId, extraHealthMetricIdsFor } from "./summary-metrics";

interface Look {
  accent: SemanticName;
  chart: "bars" | "line";
  goal?: number;
}

/** A cycle has no figure to draw: it is a tile. */
const LOOKS: Partial<Record<DayMetricId, Look>> = {
  caloriesBurned: { accent: "brand", chart: "bars" },
  floors: { accent: "recovery-partial", chart: "bars" },
  distance: { accent: "brand", chart: "bars" },
  exerciseMinutes: { accent: "brand", chart: "bars", goal: ACTIVITY_GOAL_MINUTES },
  restingHeartRate: { accent: "brand", chart: "line" },
  hrv: { accent: "ink-2", chart: "line" },
  bloodOxygen: { accent: "ink-2", chart: "line" },
  respiratoryRate: { accent: "recovery-partial", chart: "line" },
  vo2Max: { accent: "recovery-partial", chart: "line" },
  wristTemperature: { accent: "brand", chart: "line" },
  mindfulMinutes: { accent: "ink-2", chart: "line" },
} satisfies Record<Exclude<ExtraMetricId, "cycle">, Look>;

interface DayHealthExtraCardsProps {
  values: DayMetricValues;
  /** The seven days that end on the one shown. */
  week: Pick<HealthWeek, "days" | "dates">;
  visibleMetricIds: readonly DayMetricId[];
  todayIso: DayKey;
  gender?: string | null;
  isComing: IsComing;
  onPressMetric?: MetricActions;
  visit: PageVisit;
}

/** The metrics that the client has chosen beyond the summary, each with its week. */
export function DayHealthExtraCards({
  values,
  week,
  visibleMetricIds,
  todayIso,
  gender = null,
  isComing,
  onPressMetric = {},
  visit,
}: DayHealthExtraCardsProps) {
  const { t, locale } = useI18n();
  const isImperial = isImperialUnits(useDisplayUnits());
  const isDark = useIsDark();
  const context = { t, locale, isImperial };
  const labels = <WeekDayLabels dates={week.dates} todayIso={todayIso} />;

  const ids = extraHealthMetricIdsFor(visibleMetricIds, { gender, values, onPressMetric });
  const cards = ids.map((id) => {
    const { value, icon, label, tone, detail } = describeDayMetric(id, values, { ...context, todayIso });
    const look = LOOKS[id];
    const onPress = onPressMetric[id];
    if (value === null || !look) {
      const shown = value ?? (isComing(id) ? null : t("app.day.tapToAdd"));
      return <DayMetricTile key={id} {...{ icon, tone, label, value: shown, detail, onPress }} />;
    }

    const series = week.days.map((day) => enteredNumber(day.values[id]));
    const text = (figure: number | null) =>
      figure === null ? null : describeDayMetric(id, { [id]: figure }, context).value;
    const known = series.filter((figure) => figure !== null);
    const average = known.reduce((sum, figure) => sum + figure, 0) / known.length;
    const isMet = look.goal !== undefined && (series.at(-1) ?? 0) >= look.goal;
    const averageLabel =
      known.length > 0
        ? t("mobile.health.chips.average", { value: text(average) ?? "" })
        : t("mobile.health.chips.noData");
    const accent = semanticColor(look.accent, isDark);
    return (
      <HealthMetricCard
        key={id}
        title={label}
        icon={icon as IconName}
        accent={accent}
        value={value}
        onPress={onPress}
        valueForDay={(index) => text(series[index] ?? null)}
        dates={week.dates}
        chart={
          look.chart === "bars" ? (
            <WeekBars values={series} goal={look.goal} color={accent} />
          ) : (
            <WeekLine values={series} color={accent} />
          )
        }
        labels={labels}
        chip={isMet ? { label: t("mobile.health.chips.goalMet"), tone: "success" } : { label: averageLabel }}
      />
    );
  });
  const arrived = useSettledItems(
    cards.map(({ key }) => String(key)),
    visit,
    String(visibleMetricIds),
  );
  return arrived.length > 0 ? (
    <View className="mb-12">
      <HealthMetricGrid>{cards.filter(({ key }) => arrived.includes(String(key)))}</HealthMetricGrid>
    </View>
  ) : null;
}
