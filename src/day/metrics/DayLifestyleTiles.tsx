// Ready for use: no screen needs it yet.

import { View } from "react-native";
import { describeDayMetric } from "@/domain/day/day-metric-text";
import {
  DAY_METRICS,
  type DayMetricId,
  type DayMetricValues,
  isDayMetricAllowedForGender,
} from "@/domain/day/day-metrics";
import { isImperialUnits } from "@/domain/day/units";
import { HealthMetricGrid } from "@/health/cards/HealthMetricGrid";
import { healthPlatformCopy } from "@/health/health-texts";
import { useDisplayUnits } from "@/hooks/display-units";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Text } from "@/ui/Text";
import { CompactCardHeader } from "./CompactCardHeader";
import type { MetricActions } from "./DayHealthList";
import { DayMetricTile } from "./DayMetricTile";

interface DayLifestyleTilesProps {
  values: DayMetricValues;
  visibleMetricIds: readonly DayMetricId[];
  todayIso: DayKey;
  gender?: string | null;
  isConnected?: boolean;
  onPressMetric?: MetricActions;
  onEditMetrics?: () => void;
  onConnectHealth?: () => void;
}

/** The chosen metrics of a day as tiles. */
export function DayLifestyleTiles({
  values,
  visibleMetricIds,
  todayIso,
  gender = null,
  isConnected = false,
  onPressMetric = {},
  onEditMetrics,
  onConnectHealth,
}: DayLifestyleTilesProps) {
  const { t, locale } = useI18n();
  const isImperial = isImperialUnits(useDisplayUnits());
  const chosen = visibleMetricIds
    .filter((id) => isDayMetricAllowedForGender(id, gender))
    .map((id) => ({
      ...describeDayMetric(id, values, { t, locale, isImperial, todayIso }),
      isManual: DAY_METRICS.find((metric) => metric.id === id)?.entry === "manual",
    }));
  const shown = chosen.filter(({ isManual, value }) => isManual || value !== null);
  const hasHealth = shown.some(({ isManual }) => !isManual);
  return (
    <Card className="gap-12 p-16">
      <CompactCardHeader title={t("app.dayMetrics.title")} actionLabel={t("edit")} onAction={onEditMetrics} />
      {shown.length === 0 ? <Text tone="secondary">{t("app.dayMetrics.noneVisible")}</Text> : null}
      <HealthMetricGrid>
        {shown.map(({ id, icon, tone, label, value, detail }) => (
          <DayMetricTile
            key={id}
            {...{ icon, tone, label, detail }}
            value={value ?? t("app.day.tapToAdd")}
            onPress={onPressMetric[id]}
          />
        ))}
      </HealthMetricGrid>
      {!hasHealth && isConnected ? (
        <Text tone="secondary" className="text-13">
          {t("app.day.healthNoDataToday", { app: t(healthPlatformCopy().nameKey) })}
        </Text>
      ) : null}
      {!hasHealth && onConnectHealth ? (
        <View className="items-start">
          <Button size="small" variant="tonal" onPress={onConnectHealth}>
            {t("app.day.connectHealth")}
          </Button>
        </View>
      ) : null}
    </Card>
  );
}
