import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { displayName } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useCurrentUser } from "@/hooks/me";
import { useRemoveCoachClient } from "@/hooks/staff/coach-clients";
import { useRemoveCompanyClient } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { Radio } from "@/ui/Radio";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";

interface CoachLeaveClientDialogProps {
  client: CoachClient;
  open: boolean;
  onClose: () => void;
  /** Called after the client was removed; by default the dialog closes. */
  onDone?: () => void;
  /** Who removes the client: their coach, or the whole company. */
  scope?: "coach" | "company";
}

const TEXTS = {
  coach: {
    title: "coach.clientDetail.removeClient",
    body: "coach.clientDetail.removeClientBody",
    confirm: "coach.clientDetail.removeClientConfirm",
    done: "coach.clientDetail.clientRemoved",
    failed: "coach.clientDetail.clientRemoveFailed",
  },
  company: {
    title: "company.clientList.removeTitle",
    body: "company.clientList.removeBody",
    confirm: "company.clientList.removeConfirm",
    done: "company.clientList.removed",
    failed: "company.clientList.removeFailed",
  },
} as const;

/** What becomes of the plans that the coach has made for the client. */
const PLANS = [
  { choice: "keep", label: "coach.clientDetail.plansKeep", hint: "coach.clientDetail.plansKeepHint" },
  { choice: "remove", label: "coach.clientDetail.plansRemove", hint: "coach.clientDetail.plansRemoveHint" },
] as const;

type PlansChoice = (typeof PLANS)[number]["choice"];

/** Asks before a coaching ends. */
export function CoachLeaveClientDialog({
  client,
  open,
  onClose,
  onDone,
  scope = "coach",
}: CoachLeaveClientDialogProps) {
  const { t } = useI18n();
  const texts = TEXTS[scope];
  const coachId = useCurrentUser()?.id;
  const clientId = client.id;
  const [plans, setPlans] = useState<PlansChoice>("keep");
  const leave = useRemoveCoachClient();
  const remove = useRemoveCompanyClient();
  const isLeaving = leave.isPending || remove.isPending;

  const close = () => {
    setPlans("keep");
    onClose();
  };
  const confirm = async () => {
    if (!coachId || !clientId || isLeaving) return;
    try {
      if (scope === "coach") await leave.mutateAsync({ coachId, clientId, plans });
      else await remove.mutateAsync({ clientId, plans });
      toast.success(t(texts.done));
      setPlans("keep");
      (onDone ?? onClose)();
    } catch (error) {
      toast.error(failureText(error, t(texts.failed)));
    }
  };

  return (
    <AdminModal
      open={open}
      onClose={close}
      locked={isLeaving}
      title={t(texts.title)}
      footer={
        <View className="flex-row gap-10">
          <AdminButton disabled={isLeaving} onPress={close}>
            {t("cancel")}
          </AdminButton>
          <AdminButton
            variant="destructive"
            disabled={!coachId || !clientId || isLeaving}
            onPress={() => void confirm()}
          >
            {t(isLeaving ? "loading" : texts.confirm)}
          </AdminButton>
        </View>
      }
    >
      <Text tone="secondary">{t(texts.body, { name: displayName(client) })}</Text>
      <View accessibilityRole="radiogroup" className="gap-16 pt-4">
        {PLANS.map(({ choice, label, hint }) => (
          <Radio
            key={choice}
            checked={choice === plans}
            onChange={() => setPlans(choice)}
            disabled={isLeaving}
            label={t(label)}
            hint={t(hint)}
          />
        ))}
      </View>
    </AdminModal>
  );
}
