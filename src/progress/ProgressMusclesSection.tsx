import { useState } from "react";
import { View } from "react-native";
import { unwrap } from "@/domain/replies";
import { muscleMapStates, muscleRecoveryRows } from "@/domain/training/muscle-recovery";
import type { MusculatureStatus } from "@/domain/training/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useMusculature } from "@/hooks/training/musculature";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { BodyCard } from "@/ui/charts/BodyCard";
import { BodyToggle } from "@/ui/charts/BodyToggle";
import type { BodyView } from "@/ui/charts/MuscleMap";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";
import type { ProgressSectionProps } from "./section-props";

/** How many of the groups that were ever trained are in each state. */
function countsOf(status: MusculatureStatus | null) {
  const counts = { fatigued: 0, moderate: 0, fresh: 0 };
  for (const { days, bucket } of muscleRecoveryRows(status?.lastTrained))
    if (days !== null) counts[bucket] += 1;
  return counts;
}

/** How rested a client's muscles are. */
export function ProgressMusclesSection({
  clientId,
  variant = "client",
}: Pick<ProgressSectionProps, "clientId" | "variant">) {
  const { t } = useI18n();
  const [view, setView] = useState<BodyView>("front");
  const isOwn = variant === "client";
  const query = useMusculature(isOwn ? undefined : clientId, { enabled: isOwn || Boolean(clientId) });
  const { isFailed, isRetrying, retry } = useQueryStatus({ status: query });
  const status = unwrap(query.data);
  const counts = countsOf(status);
  const isUntrained = Object.values(counts).every((count) => count === 0);

  return (
    <Card className="gap-16 p-16">
      <View className="flex-row items-center justify-between gap-12">
        <Text accessibilityRole="header" className="shrink font-bold text-18">
          {t("progress.muscles.title")}
        </Text>
        {isFailed ? null : <BodyToggle view={view} setView={setView} />}
      </View>
      {isFailed ? (
        <LoadFailed text={t("progress.muscles.loadFailed")} onRetry={retry} retrying={isRetrying} />
      ) : (
        <BodyCard
          view={view}
          muscleStates={muscleMapStates(status)}
          counts={counts}
          note={
            isUntrained && !query.isPending ? (
              <Text variant="caption" tone="secondary" className="text-center">
                {t("progress.muscles.emptyNote")}
              </Text>
            ) : null
          }
        />
      )}
    </Card>
  );
}
