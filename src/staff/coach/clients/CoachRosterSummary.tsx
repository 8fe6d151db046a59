import { ON_TRACK } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { SummaryGrid, SummaryTile } from "@/ui/staff/board/SummaryTile";
import { needsAttention, type UnreadCounts } from "./roster";

interface CoachRosterSummaryProps {
  /** Null until they are loaded. The tiles keep their height. */
  clients: readonly CoachClient[] | null;
  /** Null until they are loaded. */
  unreadByClient: UnreadCounts | null;
}

/** The number of clients who need attention, and of unread messages. */
export function CoachRosterSummary({ clients, unreadByClient }: CoachRosterSummaryProps) {
  const { t } = useI18n();
  const needingAttention = clients?.filter(needsAttention).length;
  const unread = unreadByClient && [...unreadByClient.values()].reduce((sum, count) => sum + count, 0);
  return (
    <SummaryGrid>
      <SummaryTile
        label={t("mobile.staff.roster.needsAttention")}
        value={needingAttention ?? "—"}
        tone={needingAttention ? "warn" : "default"}
        note={t("mobile.staff.roster.attentionNote", { value: ON_TRACK })}
      />
      <SummaryTile
        label={t("mobile.staff.roster.unreadMessages")}
        value={unread ?? "—"}
        note={t("mobile.staff.roster.unreadNote")}
      />
    </SummaryGrid>
  );
}
