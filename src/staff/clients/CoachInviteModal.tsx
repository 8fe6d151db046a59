import { useCoachInvites } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { InviteLinkModal } from "./InviteLinkModal";

/** The coach's link for new clients. */
export function CoachInviteModal({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useI18n();
  return (
    <InviteLinkModal
      open={open}
      onClose={onClose}
      invites={useCoachInvites({ enabled: open })}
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
