import { View } from "react-native";
import { useHealthWeek } from "@/hooks/health-week";
import { useToday } from "@/platform/today";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import { activityCards } from "./overview/activity-cards";
import { sleepChip } from "./overview/chips";
import { HealthConnectCard } from "./overview/HealthConnectCard";
import { HealthSection } from "./overview/HealthSection";
import { nutritionCards } from "./overview/nutrition-cards";
import { useOverview } from "./overview/use-overview";
import { WeightCard } from "./overview/WeightCard";
import { useHealthConnection } from "./use-health-connection";

/** The client's last seven days, as far as the phone and the logs know them. */
export function HealthOverview() {
  const today = useToday();
  const week = useHealthWeek(today);
  const connection = useHealthConnection();
  const overview = useOverview(week, today);
  const { t, colors, whole, seriesOf, line, knownLines } = overview;
  const beats = (value: number) => `${whole(value)} ${t("app.dayMetrics.units.bpm")}`;

  if (week.isFailed)
    return (
      <LoadFailed
        text={t("mobile.health.loadFailed")}
        onRetry={() => void week.refetch()}
        retrying={week.isRefetching}
      />
    );
  if (week.isLoading) return <CircularProgress size="large" className="py-48" />;
  return (
    <View className="gap-22">
      {connection.isUnconnected && !week.isConnected ? <HealthConnectCard connection={connection} /> : null}
      <HealthSection title={t("mobile.health.sections.activity")}>{activityCards(overview)}</HealthSection>
      <HealthSection title={t("mobile.health.sections.heart")}>
        {line("heartRateAvg", colors.brand, beats)}
        {line("restingHeartRate", colors.brand, beats)}
        {knownLines(["hrv", "bloodOxygen", "respiratoryRate", "vo2Max"], colors.brand)}
      </HealthSection>
      <HealthSection title={t("mobile.health.sections.sleep")}>
        {line("sleep", colors.quiet, undefined, sleepChip(seriesOf("sleep"), t))}
        {knownLines(["mindfulMinutes"], colors.quiet)}
      </HealthSection>
      <HealthSection title={t("mobile.health.sections.body")}>
        <WeightCard overview={overview} />
        {knownLines(["bodyFat", "wristTemperature"], colors.warm)}
      </HealthSection>
      <HealthSection title={t("mobile.health.sections.nutrition")}>{nutritionCards(overview)}</HealthSection>
    </View>
  );
}
