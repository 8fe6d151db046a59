import { View } from "react-native";
import { type DayMetricDescription, describeDayMetric } from "@/domain/day/day-metric-text";
import type { DayMetricId, DayMetricValues } from "@/domain/day/day-metrics";
import { isImperialUnits } from "@/domain/day/units";
import { enteredNumber, numberOrZero } from "@/domain/numbers";
import { useDisplayUnits } from "@/hooks/display-units";
import type { HealthWeek } from "@/hooks/health/health-week";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import type { IconName } from "@/ui/icon-names";
import { SHINY_RING_COLORS, type ShinyColor } from "../rings/ring-colors";
import { HealthSummaryRow } from "./HealthSummaryRow";
import { heartMetricOf, heartTrend } from "./summary-metrics";

/** Whether a metric may have a value that hasn't been loaded yet. */
export type IsComing = (id: DayMetricId) => boolean;
const NOTHING_COMES: IsComing = () => false;

export type MetricActions = Partial<Record<DayMetricId, () => void>>;

export interface DayHealthListProps {
  values?: DayMetricValues | null;
  /** The seven days that end on the one shown. */
  week: Pick<HealthWeek, "days">;
  todayIso: DayKey;
  isComing?: IsComing;
  onPressMetric?: MetricActions;
  onConnectHealth?: () => void;
  connectingHealth?: boolean;
}

interface Row {
  id: "hydration" | "sleep" | "activity" | "steps" | "weight" | "bodyFat";
  colors: ShinyColor;
  icon?: IconName;
  /** A 0 counts as no value: nobody drinks or sleeps 0 on purpose. */
  needsMore?: true;
}

const ABOVE_HEART: readonly Row[] = [
  { id: "hydration", colors: { deep: "#0A6CFF", bright: "#5CC8FF" }, needsMore: true },
  { id: "sleep", colors: { deep: "#7C3AED", bright: "#D2AEFF" }, needsMore: true },
  { id: "activity", colors: SHINY_RING_COLORS.carbs, icon: "ph-lightning", needsMore: true },
  { id: "steps", colors: { deep: "#DB2777", bright: "#F9A8D4" }, needsMore: true },
];
const BELOW_HEART: readonly Row[] = [
  { id: "weight", colors: { deep: "#0E9F6E", bright: "#6EF0B4" } },
  { id: "bodyFat", colors: { deep: "#EA580C", bright: "#FDBA74" } },
];

/** The metrics that every client sees, one below the other. */
export function DayHealthList({
  values,
  week,
  todayIso,
  isComing = NOTHING_COMES,
  onPressMetric = {},
  onConnectHealth,
  connectingHealth = false,
}: DayHealthListProps) {
  const { t, locale } = useI18n();
  const isImperial = isImperialUnits(useDisplayUnits());
  const describe = (id: DayMetricId): DayMetricDescription =>
    describeDayMetric(id, values, { t, locale, isImperial, todayIso });

  const row = ({ id, colors, icon, needsMore }: Row, index: number) => {
    const text = describe(id);
    const onPress = id === "steps" ? undefined : onPressMetric[id];
    return (
      <HealthSummaryRow
        key={id}
        index={index}
        icon={icon ?? (text.icon as IconName)}
        colors={colors}
        label={text.label}
        value={needsMore && !(numberOrZero(values?.[id]) > 0) ? null : text.value}
        emptyText={t(onPress ? "app.day.tapToAdd" : "mobile.health.noData")}
        isComing={isComing(id)}
        onPress={onPress}
      />
    );
  };

  const heartMetric = heartMetricOf(values);
  const heart = enteredNumber(values?.[heartMetric]);
  const offersHealth = heart === null && onConnectHealth !== undefined;
  const offer = connectingHealth ? "settings.connections.connecting" : "app.day.connectHealth";
  return (
    <View className="grow justify-between gap-8">
      {ABOVE_HEART.map(row)}
      <HealthSummaryRow
        index={ABOVE_HEART.length}
        icon="ph-heartbeat"
        colors={SHINY_RING_COLORS.protein}
        // Names the rate, because the average and the resting rate differ by far, and the Fitness tab shows both.
        label={t(heart === null ? "app.dayMetrics.heartRateAvg" : `app.dayMetrics.${heartMetric}`)}
        value={heart === null ? null : describe(heartMetric).value}
        emptyText={t(offersHealth ? offer : "mobile.health.noData")}
        isComing={isComing(heartMetric)}
        trendPercent={heartTrend(
          heart,
          week.days.map((day) => enteredNumber(day.values[heartMetric])),
        )}
        onPress={offersHealth && !connectingHealth ? onConnectHealth : undefined}
      />
      {BELOW_HEART.map((one, index) => row(one, ABOVE_HEART.length + 1 + index))}
    </View>
  );
}
