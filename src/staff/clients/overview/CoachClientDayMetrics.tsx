import { useState } from "react";
import { View } from "react-native";
import { describeDayMetric } from "@/domain/day/day-metric-text";
import { DAY_METRIC_IDS } from "@/domain/day/day-metrics";
import { isImperialUnits } from "@/domain/day/units";
import { statsPayload } from "@/domain/replies";
import { useDisplayUnits } from "@/hooks/display-units";
import { useQueryStatus } from "@/hooks/query-status";
import { useClientDayMetrics } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { Icon } from "@/ui/Icon";
import { LoadFailed } from "@/ui/LoadFailed";
import { Pressable } from "@/ui/Pressable";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { MetricTile } from "./MetricTile";
import { sortMetrics } from "./metric-order";
import { stepsGoalLabel } from "./steps-goal-label";

interface CoachClientDayMetricsProps {
  clientId: string;
  /** Undefined until it is loaded. */
  stepsGoal?: number | null;
  /** Left out where nothing can be changed any more. */
  onEditStepsGoal?: () => void;
}

const AT_FIRST = 4;

const StepsGoalButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Pressable
    pressScale="button"
    hitSlop={4}
    onPress={onPress}
    className="min-h-40 flex-row items-center gap-8 self-start rounded-full bg-m-primary-light px-14"
  >
    <Icon n="ph-target" s={18} className="text-brand-text" />
    <Text tone="inherit" numberOfLines={1} className="shrink font-semibold text-14 text-brand-text">
      {label}
    </Text>
  </Pressable>
);

/** The health data of today that a client shares. */
export function CoachClientDayMetrics({ clientId, stepsGoal, onEditStepsGoal }: CoachClientDayMetricsProps) {
  const { t, locale } = useI18n();
  const isImperial = isImperialUnits(useDisplayUnits());
  const day = useToday();
  const query = useClientDayMetrics(clientId, day);
  const { failures, isUnknown, isRetrying, retry } = useQueryStatus({ query });
  const [isWhole, setIsWhole] = useState(false);

  const { shared = [], values } = statsPayload(query.data);
  const metrics = sortMetrics(
    shared
      .filter((id) => DAY_METRIC_IDS.includes(id))
      .map((id) => describeDayMetric(id, values, { t, locale, isImperial, todayIso: day })),
  );
  const shown = isWhole ? metrics : metrics.slice(0, AT_FIRST);
  const goal = stepsGoalLabel(stepsGoal, t, locale);
  const goalButton =
    onEditStepsGoal && !shown.some(({ id }) => id === "steps") ? (
      <StepsGoalButton label={goal} onPress={onEditStepsGoal} />
    ) : null;

  const content = () => {
    if (failures.query)
      return (
        <>
          <LoadFailed
            text={t("coach.clientHub.loadFailed")}
            onRetry={() => void retry()}
            retrying={isRetrying}
            className="py-8"
          />
          {goalButton}
        </>
      );
    if (isUnknown) return <Text className="text-14 text-m-muted">{t("loading")}</Text>;
    if (metrics.length === 0)
      return (
        <>
          <Text className="text-14 text-m-muted">{t("coach.dayMetrics.empty")}</Text>
          {goalButton}
        </>
      );
    return (
      <>
        <Text className="text-13 text-m-muted">{t("coach.dayMetrics.sharedHint")}</Text>
        {goalButton}
        <View className="flex-row flex-wrap justify-between gap-y-10">
          {shown.map(({ id, icon, tone, label, value, detail }) => {
            const isGoal = id === "steps" && onEditStepsGoal !== undefined;
            return (
              <MetricTile
                key={id}
                {...{ icon, tone, label, value }}
                detail={isGoal ? goal : detail}
                onPress={isGoal ? onEditStepsGoal : undefined}
              />
            );
          })}
        </View>
        {metrics.length > AT_FIRST ? (
          <Pressable
            pressScale="none"
            aria-expanded={isWhole}
            onPress={() => setIsWhole(!isWhole)}
            className="min-h-44 flex-row items-center justify-center gap-6 rounded-12 active:bg-m-action"
          >
            <Text className="font-semibold text-14 text-m-muted">
              {isWhole
                ? t("coach.dayMetrics.showLess")
                : t("coach.dayMetrics.showMore", { count: metrics.length - AT_FIRST })}
            </Text>
            <Icon n={isWhole ? "ph-caret-up" : "ph-caret-down"} s={16} className="text-m-muted" />
          </Pressable>
        ) : null}
      </>
    );
  };
  return <Panel title={t("coach.dayMetrics.title")}>{content()}</Panel>;
}
