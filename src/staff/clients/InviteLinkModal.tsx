import type { UseQueryResult } from "@tanstack/react-query";
import { type Reply, statsPayload } from "@/domain/replies";
import type { InviteLink } from "@/domain/staff/records";
import { isColdPending } from "@/hooks/readings";
import { absoluteApiUrl } from "@/platform/server-origin";
import { type InviteShareLabels, InviteShareModals } from "./InviteShareModals";

interface InviteLinkModalProps {
  open: boolean;
  onClose: () => void;
  /** The reading of the link. */
  invites: UseQueryResult<Reply<InviteLink>>;
  labels: InviteShareLabels;
}

/** Shares a link that the server keeps for good. */
export function InviteLinkModal({ open, onClose, invites, labels }: InviteLinkModalProps) {
  const { inviteLink, invitePath } = statsPayload(invites.data);
  return (
    <InviteShareModals
      open={open}
      onClose={onClose}
      inviteLink={inviteLink || absoluteApiUrl(invitePath) || ""}
      showLoading={isColdPending(invites)}
      isError={invites.isError}
      onRetry={() => invites.refetch({ cancelRefetch: false })}
      labels={labels}
    />
  );
}
