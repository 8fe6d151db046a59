import type { UseQueryResult } from "@tanstack/react-query";
import { type Reply, statsPayload } from "@/domain/replies";
import type { InviteLink } from "@/domain/staff/records";
import { isColdPending } from "@/hooks/query-status";
import { absoluteApiUrl } from "@/platform/server-origin";
import { type InviteShareLabels, InviteShareModals } from "./InviteShareModals";

interface InviteLinkModalProps {
  open: boolean;
  onClose: () => void;
  /** The query of the link. */
  invites: UseQueryResult<Reply<InviteLink>>;
  labels: InviteShareLabels;
}

/** Shares a permanent invitation link. */
export function InviteLinkModal({ open, onClose, invites, labels }: InviteLinkModalProps) {
  const { inviteLink, invitePath } = statsPayload(invites.data);
  return (
    <InviteShareModals
      open={open}
      onClose={onClose}
      inviteLink={inviteLink || absoluteApiUrl(invitePath) || ""}
      showLoading={isColdPending(invites)}
      isError={invites.isError && !invites.data}
      onRetry={() => invites.refetch({ cancelRefetch: false })}
      labels={labels}
    />
  );
}
