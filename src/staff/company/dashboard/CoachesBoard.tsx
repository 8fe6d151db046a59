import { View } from "react-native";
import type { CompanyDashboardStats } from "@/domain/staff/records";
import { openAdminScreen } from "@/frame/navigation";
import { useI18n } from "@/i18n/provider";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { BoardCard } from "@/ui/staff/board/BoardCard";
import { BoardList, BoardRow, InitialsBadge } from "@/ui/staff/board/BoardRow";
import { Text } from "@/ui/Text";

const MOST_ROWS = 5;

interface CoachesBoardProps {
  /** Null until they are loaded. */
  coaches: NonNullable<CompanyDashboardStats["coachRows"]> | null;
  /** How many the company has, also beyond these. */
  total: number | null | undefined;
  isFailed: boolean;
  isRetrying: boolean;
  onRetry: () => void;
}

const openCoaches = () => openAdminScreen("coaches");

/** The first coaches of the company, and how busy they are. */
export function CoachesBoard({ coaches, total, isFailed, isRetrying, onRetry }: CoachesBoardProps) {
  const { t } = useI18n();
  const rows = coaches?.slice(0, MOST_ROWS);

  const content = () => {
    if (isFailed)
      return <LoadFailed text={t("common.figuresFailed")} onRetry={onRetry} retrying={isRetrying} />;
    if (!rows)
      return (
        <View className="p-16">
          <Skeleton height={64} />
        </View>
      );
    return (
      <BoardList>
        {rows.map(({ id, name, activeClients, sessionsThisWeek }, index) => (
          <BoardRow
            key={id ?? index}
            isFirst={index === 0}
            leading={<InitialsBadge name={name} />}
            title={name || "—"}
            subtitle={
              <Text numberOfLines={1} className="text-13 text-m-muted">
                {[
                  t("adminx.clientsN", { n: activeClients ?? 0 }),
                  `${sessionsThisWeek ?? 0} ${t("staffDashboard.sessionsThisWeek")}`,
                ].join(" · ")}
              </Text>
            }
            onPress={openCoaches}
          />
        ))}
      </BoardList>
    );
  };

  return (
    <BoardCard
      icon="ph-chalkboard-teacher"
      title={t("adminx.coaches")}
      count={total ?? rows?.length}
      onPress={openCoaches}
      empty={rows?.length === 0 && t("adminx.noRecords")}
    >
      {content()}
    </BoardCard>
  );
}
