import { View } from "react-native";
import { numberFormatFor, PLUS_SIGN } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Chip } from "@/ui/forms/Chip";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { ProgressRangeChips } from "../ProgressRangeChips";
import type { ProgressSectionProps } from "../section-props";
import { WeightChart } from "./WeightChart";
import type { WeightTrend } from "./weight-trend";

const MINUS_SIGN = "\u200e\u2212";

type WeightTrendCardProps = Pick<ProgressSectionProps, "rangeKey" | "onRangeChange" | "onLogWeight"> & {
  trend: WeightTrend;
  isCoach: boolean;
};

/** The current weight and its trend. */
export function WeightTrendCard({
  trend,
  isCoach,
  rangeKey,
  onRangeChange,
  onLogWeight,
}: WeightTrendCardProps) {
  const { t, locale } = useI18n();
  const { current, change, weight } = trend;
  const inTenths = (value: number) => numberFormatFor(locale, { decimals: 1, fixed: true }).format(value);
  const amount = inTenths(Math.abs(change ?? 0));
  const direction = (change ?? 0) > 0 ? "trendUp" : "trendDown";
  const ranges = <ProgressRangeChips rangeKey={rangeKey} onRangeChange={onRangeChange} segmented={isCoach} />;
  return (
    <Card className="gap-12 p-16">
      <View className="flex-row flex-wrap items-center justify-between gap-8">
        <Text accessibilityRole="header" className="font-bold text-17">
          {t("progress.weight.trendTitle")}
        </Text>
        {isCoach ? ranges : null}
      </View>
      {isCoach ? null : ranges}
      <View className="flex-row items-center gap-12">
        <View className="flex-row items-baseline gap-4">
          <Text className="font-extrabold text-32" style={TABULAR_NUMS}>
            {current === null ? "—" : inTenths(current)}
          </Text>
          <Text tone="secondary">{t("common.kg")}</Text>
        </View>
        {isCoach && change ? (
          <Chip
            size="small"
            color="success"
            icon={change > 0 ? "ph-trend-up" : "ph-trend-down"}
            label={`${change > 0 ? PLUS_SIGN : MINUS_SIGN}${amount} ${t("common.kg")}`}
          />
        ) : null}
      </View>
      {weight.length > 0 ? <WeightChart trend={trend} isDetailed={isCoach} /> : null}
      <View className="h-1 bg-border" />
      <Text variant="body-sm" tone="secondary">
        {t(change ? `progress.weight.${direction}` : "progress.weight.trendSteady", {
          amount,
          range: t(`progress.range.${rangeKey}`),
        })}
      </Text>
      {!isCoach && onLogWeight ? (
        <Button variant="contained" fullWidth startIcon="ph-plus" onPress={onLogWeight}>
          {t("progress.weight.addCheckIn")}
        </Button>
      ) : null}
    </Card>
  );
}
