import { View } from "react-native";
import { formatDuration } from "@/domain/training/workout-format";
import { useI18n } from "@/i18n/provider";
import { StatTile } from "@/ui/staff/stats/StatTile";

interface SessionSummaryMetricsProps {
  durationSeconds: number;
  tonnageKg: number;
  setCount: number;
  repCount: number;
  prCount: number;
}

const HALF = "w-[48.5%]";

/** Figures are laid out left to right in every language, but these two follow the order of their label. */
const inReadingOrder = (figures: string, isRtl: boolean) => (isRtl ? `\u2067${figures}\u2069` : figures);

/** The workout in four figures. */
export function SessionSummaryMetrics(metrics: SessionSummaryMetricsProps) {
  const { t, isRtl } = useI18n();
  return (
    <View className="flex-row flex-wrap justify-between gap-y-10">
      <StatTile
        size="lg"
        className={HALF}
        label={t("app.workout.summary.totalDuration")}
        value={formatDuration(metrics.durationSeconds)}
      />
      <StatTile
        size="lg"
        className={HALF}
        label={t("app.workout.summary.tonnage")}
        value={Math.round(metrics.tonnageKg)}
        unit={t("plans.editor.kgUnit")}
      />
      <StatTile
        size="lg"
        className={HALF}
        label={t("app.workout.summary.setsReps")}
        value={inReadingOrder(`${metrics.setCount} · ${metrics.repCount}`, isRtl)}
      />
      <StatTile
        size="lg"
        className={HALF}
        label={t("app.workout.summary.newPr")}
        value={metrics.prCount}
        tone={metrics.prCount > 0 ? "accent" : "default"}
      />
    </View>
  );
}
