import { View } from "react-native";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { localizedName } from "@/domain/replies";
import type { CoachClient } from "@/domain/staff/records";
import type { WorkoutLog } from "@/domain/training/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useClientDayMetrics, useClientProgress } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { LoadFailed } from "@/ui/LoadFailed";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { statusTones } from "@/ui/theme/palettes";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";
import { DetailSkeleton } from "../DetailSkeleton";
import { CoachClientDayMetrics } from "./CoachClientDayMetrics";
import { CoachClientOverviewStat } from "./CoachClientOverviewStat";
import { overviewFigures } from "./overview-figures";

function WorkoutRow({ log, isLast }: { log: WorkoutLog; isLast: boolean }) {
  const { t, locale } = useI18n();
  const { background, accent } = statusTones(useIsDark()).green;
  const date = parseTimestamp(log.workoutDate);
  return (
    <View className={cn("flex-row items-center gap-12 py-10", !isLast && "border-m-divider border-b")}>
      <View
        className="size-28 items-center justify-center rounded-full"
        style={{ backgroundColor: background }}
      >
        <Icon n="ph-check" s={16} color={accent} />
      </View>
      <Text numberOfLines={1} className="min-w-0 flex-1 font-medium text-15">
        {localizedName(log.routine?.name ?? log.name, locale) || t("coach.clientDetail.workout")}
      </Text>
      <Text className="text-13 text-m-muted">
        {date ? dateFormatFor(locale, { day: "numeric", month: "short", year: "numeric" }).format(date) : "—"}
      </Text>
    </View>
  );
}

interface ClientOverviewPageProps {
  client: CoachClient;
  stepsGoal?: number | null;
  onEditStepsGoal?: () => void;
}

/** A client's compliance, workouts and weight, and their health data of today. */
export function ClientOverviewPage({ client, stepsGoal, onEditStepsGoal }: ClientOverviewPageProps) {
  const { t, locale } = useI18n();
  const isDark = useIsDark();
  const query = useClientProgress(client.id);
  // Fetched at the same time, so that the workouts rarely move down when the health data arrive.
  useClientDayMetrics(client.id, useToday());
  const { failures, isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ query });
  if (isUnknown && !isFailed) return <DetailSkeleton />;

  const figures = overviewFigures(client, query.data, locale);
  const { compliance, latestWorkouts } = figures;
  return (
    <>
      <View className="flex-row gap-10">
        <CoachClientOverviewStat
          label={t("coach.clientDetail.compliance")}
          value={compliance === null ? "—" : `${compliance}%`}
          percent={compliance}
          lineColor={semanticColor("brand", isDark)}
        />
        <CoachClientOverviewStat
          label={t("coach.clientDetail.workouts")}
          value={figures.workouts}
          series={figures.weeks}
          lineColor={semanticColor("ink-2", isDark)}
        />
        <CoachClientOverviewStat
          label={t("coach.clientDetail.weight")}
          value={figures.weight}
          series={figures.weights}
          lineColor={semanticColor("recovery-partial", isDark)}
          isZeroBased={false}
          isDashed
        />
      </View>
      <CoachClientDayMetrics
        clientId={client.id ?? ""}
        stepsGoal={stepsGoal}
        onEditStepsGoal={onEditStepsGoal}
      />
      <Panel title={t("coach.clientDetail.recentWorkouts")}>
        {failures.query ? (
          <LoadFailed
            text={t("coach.clientHub.loadFailed")}
            onRetry={() => void retry()}
            retrying={isRetrying}
            className="py-8"
          />
        ) : latestWorkouts.length === 0 ? (
          <Text className="text-14 text-m-muted">{t("coach.clientDetail.noWorkouts")}</Text>
        ) : (
          <View>
            {latestWorkouts.map((log, index) => (
              <WorkoutRow key={log.id ?? index} log={log} isLast={index === latestWorkouts.length - 1} />
            ))}
          </View>
        )}
      </Panel>
    </>
  );
}
