import { useDeferredValue } from "react";
import { useWindowDimensions, View } from "react-native";
import { celsiusToFahrenheit } from "@/domain/day/units";
import type { HealthWeek } from "@/hooks/health/health-week";
import type { DayKey } from "@/platform/today";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import type { HealthConnectionView } from "../use-health-connection";
import { activityCards } from "./activity-cards";
import { sleepChip } from "./chips";
import { HealthConnectCard } from "./HealthConnectCard";
import { HealthSection } from "./HealthSection";
import { nutritionCards } from "./nutrition-cards";
import { type Overview, useOverview } from "./use-overview";
import { WeightCard } from "./WeightCard";

export interface HealthWeekViewProps {
  week: HealthWeek;
  today: DayKey;
  connection: HealthConnectionView;
}

function Sections({ overview }: { overview: Overview }) {
  const { t, colors, whole, tenths, seriesOf, line, knownLines, isImperial } = overview;
  const degrees = (celsius: number) => tenths(isImperial ? celsiusToFahrenheit(celsius) : celsius);
  const beats = (value: number) => `${whole(value)} ${t("app.dayMetrics.units.bpm")}`;

  // Only the first cards are rendered at once; the others, below the edge of the screen, follow.
  const isWhole = useDeferredValue(true, false);
  const { height } = useWindowDimensions();
  const activity = (
    <HealthSection title={t("mobile.health.sections.activity")}>{activityCards(overview)}</HealthSection>
  );
  if (!isWhole)
    return (
      <>
        {activity}
        <View style={{ height }} />
      </>
    );
  return (
    <>
      {activity}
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
        {knownLines(["bodyFat"], colors.warm)}
        {knownLines(["wristTemperature"], colors.warm, degrees)}
      </HealthSection>
      <HealthSection title={t("mobile.health.sections.nutrition")}>{nutritionCards(overview)}</HealthSection>
    </>
  );
}

/** A week as cards, or its loading or error state. */
export function HealthWeekView({ week, today, connection }: HealthWeekViewProps) {
  const overview = useOverview(week, today);
  if (week.isFailed)
    return <LoadFailed text={overview.t("mobile.health.loadFailed")} onRetry={week.refetch} />;
  if (!week.isComplete) return <CircularProgress size="large" className="py-48" />;
  return (
    <View className="gap-22">
      {connection.isUnconnected && !week.isConnected ? <HealthConnectCard connection={connection} /> : null}
      <Sections overview={overview} />
    </View>
  );
}
