import { numberFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { LineChart, type LineChartSeries } from "@/ui/charts/LineChart";
import { useChartColors } from "@/ui/charts/use-chart-colors";
import { ChartLegend } from "./ChartLegend";
import type { WeightTrend } from "./weight-trend";

const isKnown = (value: number | null) => value !== null;
/** The most decimals that a value of a line can have. */
const SCALE_DECIMALS = 4;

interface WeightChartProps {
  trend: WeightTrend;
  /** A coach's chart is taller and has a scale. */
  isDetailed: boolean;
}

/** The weights of the range with their moving average, and the lines that belong to them where they are known. */
export function WeightChart({ trend, isDetailed }: WeightChartProps) {
  const { t, locale } = useI18n();
  const colors = useChartColors();
  const { labels, weight, average, bmi, bodyFat } = trend;
  const hasBmi = bmi.some(isKnown);
  const hasBodyFat = bodyFat.some(isKnown);

  const series: LineChartSeries[] = [
    { values: weight, color: colors.primary, showPoints: true, emphasizeLast: true },
  ];
  if (average.length > 1)
    series.push({
      values: average,
      color: colors.neutral,
      dashed: true,
      showPoints: false,
      strokeWidth: 1.5,
    });
  if (hasBmi) series.push({ values: bmi, color: colors.secondary, axis: "y1" });
  if (hasBodyFat) series.push({ values: bodyFat, color: colors.neutral, axis: "y2" });

  const legend = [{ label: t("progress.weight.current"), color: colors.primary }];
  if (hasBmi) legend.push({ label: t("progress.weight.bmi"), color: colors.secondary });
  if (hasBodyFat) legend.push({ label: t("progress.weight.bodyFat"), color: colors.neutral });

  return (
    <>
      <LineChart
        labels={labels}
        series={series}
        height={isDetailed ? 220 : 170}
        hideYAxis={!isDetailed}
        formatValue={numberFormatFor(locale, { decimals: SCALE_DECIMALS }).format}
        sayValue={(kilograms) =>
          `${numberFormatFor(locale, { decimals: 1 }).format(kilograms)} ${t("common.kg")}`
        }
        accessibilityLabel={t("progress.weight.chartAria")}
      />
      {legend.length > 1 ? <ChartLegend items={legend} /> : null}
    </>
  );
}
