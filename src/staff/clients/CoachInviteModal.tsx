import { isColdPending, statsPayload } from "@/domain/replies";
import { useCoachInvites } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { absoluteApiUrl } from "@/platform/server-origin";
import { InviteShareModals } from "./InviteShareModals";

/** The coach's link for new clients. */
export function CoachInviteModal({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useI18n();
  const invites = useCoachInvites({ enabled: open });
  const { inviteLink, invitePath } = statsPayload(invites.data);
  return (
    <InviteShareModals
      open={open}
      onClose={onClose}
      inviteLink={inviteLink || absoluteApiUrl(invitePath) || ""}
      showLoading={isColdPending(invites)}
      isError={invites.isError}
      onRetry={() => void invites.refetch()}
      labels={{
        title: t("coach.invites.title"),
        hint: t("coach.invites.hint"),
        extra: t("coach.inviteFlow.inviteModalExtra"),
        fail: t("coach.generateInviteFail"),
        copyLink: t("coach.invites.copyLink"),
        copied: t("coach.invites.copied"),
      }}
    />
  );
}
