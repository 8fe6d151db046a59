import { useCompanyCoachInvites } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { InviteLinkModal } from "../../clients/InviteLinkModal";

/** The company's link for new coaches. */
export function CompanyCoachInviteModal({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useI18n();
  return (
    <InviteLinkModal
      open={open}
      onClose={onClose}
      invites={useCompanyCoachInvites({ enabled: open })}
      labels={{
        title: t("company.coachList.inviteTitle"),
        hint: t("company.coachList.inviteHint"),
        extra: t("company.coachList.inviteModalExtra"),
        fail: t("company.coachList.inviteFail"),
        copyLink: t("company.coachList.copyInviteLink"),
        copied: t("company.coachList.inviteCopied"),
      }}
    />
  );
}
