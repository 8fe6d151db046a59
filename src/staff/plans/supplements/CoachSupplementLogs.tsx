import { View } from "react-native";
import { parseWallTime } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { asArray, localizedName } from "@/domain/replies";
import { useSupplementLogs } from "@/hooks/nutrition/nutrition";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { Text } from "@/ui/Text";

const MOST_SHOWN = 10;
const DAY = { day: "numeric", month: "numeric", year: "numeric" } as const;

interface CoachSupplementLogsProps {
  clientId: string;
  enabled?: boolean;
}

/** The supplements that a client has taken last. */
export function CoachSupplementLogs({ clientId, enabled = true }: CoachSupplementLogsProps) {
  const { t, locale } = useI18n();
  const list = useSupplementLogs({ clientId }, { enabled: enabled && clientId !== "" });
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ list });
  const logs = asArray(list.data);
  if (!clientId) return null;
  if (isFailed)
    return (
      <LoadFailed
        text={t("coach.supplementLogs.loadError")}
        onRetry={() => void retry()}
        retrying={isRetrying}
      />
    );
  if (isUnknown)
    return (
      <View className="gap-8">
        <AdminSkeleton />
        <AdminSkeleton />
      </View>
    );
  if (logs.length === 0) return <Text tone="secondary">{t("coach.supplementLogs.empty")}</Text>;
  return (
    <View className="gap-8">
      {logs.slice(0, MOST_SHOWN).map(({ id, supplement, takenAt }) => {
        // `takenAt` stands for a day, as noon in UTC. In Auckland's local time that would be the next day.
        const taken = parseWallTime(takenAt);
        return (
          <View
            key={id}
            className="flex-row items-center gap-12 rounded-12 border border-m-divider px-14 py-12"
          >
            <Text numberOfLines={1} className="min-w-0 flex-1 text-15">
              {localizedName(supplement?.name, locale) || t("coach.supplementLogs.unnamed")}
            </Text>
            <Text tone="secondary" className="text-13">
              {taken ? dateFormatFor(locale, DAY).format(taken) : "—"}
            </Text>
          </View>
        );
      })}
    </View>
  );
}
