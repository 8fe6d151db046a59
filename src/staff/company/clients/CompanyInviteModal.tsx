import { useCoachInvites } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { InviteLinkModal } from "../../clients/InviteLinkModal";

/** The owner's link for new clients of the company. */
export function CompanyInviteModal({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useI18n();
  return (
    <InviteLinkModal
      open={open}
      onClose={onClose}
      invites={useCoachInvites({ enabled: open })}
      labels={{
        title: t("company.clientList.inviteTitle"),
        hint: t("company.clientList.inviteHint"),
        extra: t("company.clientList.inviteModalExtra"),
        fail: t("company.clientList.inviteFail"),
        copyLink: t("company.clientList.copyInviteLink"),
        copied: t("company.clientList.inviteCopied"),
      }}
    />
  );
}
