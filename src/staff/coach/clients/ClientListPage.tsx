import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { asArray } from "@/domain/replies";
import type { CoachClient } from "@/domain/staff/records";
import { openAdminScreen } from "@/frame/navigation";
import { useConversations } from "@/hooks/messages/conversations";
import { useHasFailedOnline } from "@/hooks/online-status";
import { isColdListPending, useQueryStatus } from "@/hooks/query-status";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { PageHeading } from "@/ui/staff/board/PageHeading";
import { PillAction } from "@/ui/staff/board/PillAction";
import { Text } from "@/ui/Text";
import { CoachInviteModal } from "../../clients/CoachInviteModal";
import { CoachClientRoster, type CoachClientRosterProps } from "./CoachClientRoster";
import { CoachRosterSummary } from "./CoachRosterSummary";
import { unreadByClient } from "./roster";

interface ClientListPageProps extends Pick<CoachClientRosterProps, "view"> {
  onAdd: () => void;
  onView: (client: CoachClient) => void;
}

const message = ({ id }: CoachClient) => openAdminScreen("messages", { client: id });

/** A coach's clients, with buttons to add and invite more. */
export function ClientListPage({ view, onAdd, onView }: ClientListPageProps) {
  const { t } = useI18n();
  const overview = useCoachClientsOverview();
  const conversations = useConversations();
  const { isFailed, isRetrying, retry } = useQueryStatus({ overview });
  const hasFailedOnline = useHasFailedOnline(overview.error);
  const [isInviting, setIsInviting] = useState(false);

  const clients = asArray(overview.data);
  const loading = isColdListPending(overview, clients);
  const unread = conversations.data ? unreadByClient(asArray(conversations.data)) : null;
  // The same object while somebody types, so that a letter doesn't re-render every row.
  const actions = { onView, onMessage: message };

  return (
    <>
      <PageHeading
        action={
          <>
            <PillAction
              variant="primary"
              icon="ph-plus"
              label={t("coach.roster.actions.add.label")}
              onPress={onAdd}
            />
            <PillAction
              icon="ph-link"
              label={t("coach.roster.actions.invite.label")}
              onPress={() => setIsInviting(true)}
            />
          </>
        }
      />
      {isFailed ? (
        <LoadFailed
          text={t("coach.clientList.loadError")}
          onRetry={() => void retry()}
          retrying={isRetrying}
        />
      ) : (
        <>
          <CoachRosterSummary clients={loading ? null : clients} unreadByClient={unread} />
          <CoachClientRoster
            clients={clients}
            loading={loading}
            unreadByClient={unread}
            view={view}
            actions={actions}
          />
          {hasFailedOnline ? (
            <Text role="alert" tone="inherit" className="text-14 text-m-error">
              {failureText(overview.error, t("coach.clientList.loadError"))}
            </Text>
          ) : null}
        </>
      )}
      <CoachInviteModal open={isInviting} onClose={() => setIsInviting(false)} />
    </>
  );
}
