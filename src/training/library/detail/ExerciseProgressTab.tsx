import { View } from "react-native";
import { kgToLb } from "@/domain/day/units";
import { labelsWithYear, numberFormatFor } from "@/domain/formatters";
import { type HistorySession, progressSeries } from "@/domain/training/exercise-statistics";
import { chartDateLabel, displayWeight, shortDate, weightUnitLabel } from "@/domain/training/history-format";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { LineChart } from "@/ui/charts/LineChart";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";
import { HistoryEmptyState } from "./HistoryEmptyState";

const CHART_HEIGHT = 200;

interface ProgressCardProps {
  title: string;
  /** Kilograms of the last session, which needn't be the best. */
  latestValue: number;
  latestDate: Date | null;
  labels: readonly string[];
  /** In the unit that is shown, oldest first. */
  values: readonly number[];
  isImperial: boolean;
}

function ProgressCard({ title, latestValue, latestDate, labels, values, isImperial }: ProgressCardProps) {
  const { t, locale } = useI18n();
  return (
    <Card className="gap-4 p-16">
      <Text className="font-bold text-15">{title}</Text>
      <View className="flex-row items-baseline gap-4">
        <Num className="font-bold text-32">{displayWeight(latestValue, isImperial)}</Num>
        <Num tone="secondary" className="font-medium text-14">
          {weightUnitLabel(isImperial)}
        </Num>
      </View>
      {latestDate ? (
        <Text variant="body-sm" tone="secondary">
          {t("mobile.exerciseDetail.lastLogged", { date: shortDate(latestDate, locale) })}
        </Text>
      ) : null}
      <View className="pt-12">
        {values.length > 1 ? (
          <LineChart
            labels={labels}
            series={[{ values }]}
            height={CHART_HEIGHT}
            fillArea={false}
            sayValue={(value) =>
              `${numberFormatFor(locale, { decimals: 1 }).format(value)} ${weightUnitLabel(isImperial)}`
            }
            accessibilityLabel={title}
          />
        ) : (
          <Text variant="body-sm" tone="secondary">
            {t("mobile.exerciseDetail.needMoreSessions")}
          </Text>
        )}
      </View>
    </Card>
  );
}

interface ExerciseProgressTabProps {
  sessions: readonly HistorySession[];
  isImperial: boolean;
}

/** How strength and weight have gone from session to session. */
export function ExerciseProgressTab({ sessions, isImperial }: ExerciseProgressTabProps) {
  const { t, locale } = useI18n();
  const points = progressSeries(sessions);
  const latest = points.at(-1);
  if (!latest) return <HistoryEmptyState />;

  const shown = (kilograms: number) => (isImperial ? kgToLb(kilograms) : kilograms);
  const dates = points.map(({ date }) => date);
  const common = {
    latestDate: latest.date,
    labels: labelsWithYear(dates, locale) ?? dates.map((date) => chartDateLabel(date, locale)),
    isImperial,
  };
  return (
    <View className="gap-12">
      <ProgressCard
        {...common}
        title={t("mobile.exerciseDetail.estimatedStrength")}
        latestValue={latest.oneRepMax}
        values={points.map(({ oneRepMax }) => shown(oneRepMax))}
      />
      <ProgressCard
        {...common}
        title={t("mobile.exerciseDetail.heaviestWeight")}
        latestValue={latest.weightKg}
        values={points.map(({ weightKg }) => shown(weightKg))}
      />
    </View>
  );
}
