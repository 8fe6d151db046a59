import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { statsPayload } from "@/domain/replies";
import { useCreateCompanyInvite, useResendCompanyInvite } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { copyText } from "@/platform/clipboard";
import { cn } from "@/ui/cn";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";

interface CoachCompanyInviteActionsProps {
  clientId?: string;
  clientName?: string;
  enabled?: boolean;
  /** Small buttons beside each other. */
  compact?: boolean;
}

const NOTHING = { link: "", expiresAt: null as string | null };

/** Invites one of a coach's clients into the coach's company. */
export function CoachCompanyInviteActions({
  clientId,
  clientName = "",
  enabled = true,
  compact = false,
}: CoachCompanyInviteActionsProps) {
  const { t, locale } = useI18n();
  const [invite, setInvite] = useState(NOTHING);
  const [failure, setFailure] = useState("");
  const [isCopied, setIsCopied] = useState(false);
  const [isOpen, setIsOpen] = useState(false);
  const create = useCreateCompanyInvite();
  const resend = useResendCompanyInvite();
  if (!enabled || !clientId) return null;

  const copy = async (link: string) => setIsCopied(await copyText(link));
  const ask = async (write: typeof create, fallback: string) => {
    setFailure("");
    setIsCopied(false);
    try {
      const answer = statsPayload(await write.mutateAsync(clientId));
      const link = answer.inviteUrl || answer.inviteLink || "";
      setInvite({ link, expiresAt: answer.expiresAt ?? null });
      setIsOpen(true);
      if (link) await copy(link);
    } catch (error) {
      setFailure(failureText(error, fallback));
      setIsOpen(true);
    }
  };

  const isAsking = create.isPending || resend.isPending;
  const size = compact ? "sm" : "default";
  const expires = parseTimestamp(invite.expiresAt);
  return (
    <>
      <View className={cn("gap-8", compact && "flex-row")}>
        <AdminButton
          size={size}
          startIcon="ph-envelope-simple"
          disabled={isAsking}
          onPress={() => void ask(create, t("coach.generateInviteFail"))}
        >
          {t("coach.generateInvite")}
        </AdminButton>
        <AdminButton
          variant="ghost"
          size={size}
          startIcon="ph-arrow-clockwise"
          disabled={isAsking}
          onPress={() => void ask(resend, t("coach.invites.resendFail"))}
        >
          {t("coach.resendInvite")}
        </AdminButton>
      </View>
      <AdminModal
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title={t("coach.invites.companyTitle", { name: clientName })}
        footer={
          <View className="flex-row gap-10">
            <AdminButton onPress={() => setIsOpen(false)}>{t("cancel")}</AdminButton>
            {invite.link ? (
              <AdminButton variant="primary" startIcon="ph-copy" onPress={() => void copy(invite.link)}>
                {t(isCopied ? "coach.invites.copied" : "coach.invites.copyLink")}
              </AdminButton>
            ) : null}
          </View>
        }
      >
        {failure ? (
          <Text role="alert" tone="inherit" className="text-14 text-m-error">
            {failure}
          </Text>
        ) : null}
        {invite.link ? (
          <View className="gap-8 rounded-12 border border-m-divider p-14">
            <Text selectable className="text-14" style={{ writingDirection: "ltr" }}>
              {invite.link}
            </Text>
            {expires ? (
              <Text className="text-13 text-m-muted">
                {t("coach.invites.expires", {
                  date: dateFormatFor(locale, { dateStyle: "medium", timeStyle: "short" }).format(expires),
                })}
              </Text>
            ) : null}
          </View>
        ) : failure ? null : (
          <Text tone="secondary">{t("coach.invites.companyHint")}</Text>
        )}
      </AdminModal>
    </>
  );
}
