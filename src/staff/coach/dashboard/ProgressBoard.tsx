import type { ReactNode } from "react";
import { numberOrZero } from "@/domain/numbers";
import { ON_TRACK } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { openAdminScreen } from "@/frame/navigation";
import { useI18n } from "@/i18n/provider";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { BoardCard } from "@/ui/staff/board/BoardCard";
import { BoardList, BoardRow } from "@/ui/staff/board/BoardRow";
import { ProgressAvatar } from "@/ui/staff/board/ProgressAvatar";
import { rosterColors } from "@/ui/theme/palettes";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { clientsFallingBehind } from "./boards";

function ClientRow({ client, isFirst }: { client: CoachClient; isFirst: boolean }) {
  const { t } = useI18n();
  const { onTrack, attention } = rosterColors(useIsDark());
  const { id, complianceRate: rate, workoutsCompleted, workoutsTotal } = client;
  const name = client.name || t("chat.clientFallback");
  return (
    <BoardRow
      isFirst={isFirst}
      leading={
        <ProgressAvatar
          uri={client.image}
          name={client.name}
          size={30}
          progress={rate}
          color={(rate ?? 0) >= ON_TRACK ? onTrack : attention}
          textClassName="text-brand-text"
        />
      }
      title={name}
      meta={
        typeof rate === "number"
          ? `${rate}%`
          : `${numberOrZero(workoutsCompleted)}/${numberOrZero(workoutsTotal)}`
      }
      trailing={
        <AdminIconButton
          icon="ph-chat-circle-dots"
          label={t("mobile.staff.messageClient", { name })}
          shape="circle"
          variant="ghost"
          size={36}
          iconSize={18}
          onPress={() => openAdminScreen("messages", { client: id, checkIn: "1" })}
        />
      }
      onPress={() => openAdminScreen("clients", { client: id })}
    />
  );
}

interface ProgressBoardProps {
  clients: readonly CoachClient[];
  /** Placeholder for the clients until they are loaded. */
  fallback?: ReactNode;
}

/** The clients who fall behind. */
export function ProgressBoard({ clients, fallback }: ProgressBoardProps) {
  const { t } = useI18n();
  const shown = clientsFallingBehind(clients);
  return (
    <BoardCard
      icon="ph-warning-circle"
      title={t("staffDashboard.clientProgress")}
      count={fallback ? undefined : shown.length}
      onPress={() => openAdminScreen("clients")}
      empty={!fallback && shown.length === 0 && t("coach.dashboard.noAdherenceData")}
    >
      {fallback ?? (
        <BoardList>
          {shown.map((client, index) => (
            <ClientRow key={client.id} client={client} isFirst={index === 0} />
          ))}
        </BoardList>
      )}
    </BoardCard>
  );
}
