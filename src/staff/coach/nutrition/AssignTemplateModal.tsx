import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import type { NutritionForm } from "@/domain/nutrition/plan-form";
import { useActivePlans, useClonePlan } from "@/hooks/nutrition/plans";
import { factsOnOneLine } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { daysWithFood } from "@/nutrition/plans/days-with-food";
import { FollowedPlanNote } from "@/nutrition/plans/FollowedPlanNote";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { ClientField } from "../../clients/ClientField";

interface AssignTemplateModalProps {
  open: boolean;
  onClose: () => void;
  template: Pick<NutritionForm, "name" | "meals"> & { id: string };
}

/** Gives a client a copy of a template. */
export function AssignTemplateModal({ open, onClose, template }: AssignTemplateModalProps) {
  const { t } = useI18n();
  const [clientId, setClientId] = useState("");
  const { mutate: copy, isPending: isAssigning, error, reset } = useClonePlan();
  // Fetches the client's plans before: after a lost response, they tell whether the copy was made.
  const { isLoading: isReading } = useActivePlans({ clientId }, { enabled: open && clientId !== "" });

  const days = daysWithFood(template, t);
  const close = () => {
    reset();
    onClose();
  };
  const assign = () =>
    copy(
      { sourceTemplateId: template.id, targetClientId: clientId, planName: template.name },
      {
        onSuccess: () => {
          setClientId("");
          close();
        },
      },
    );

  return (
    <AdminModal
      open={open}
      onClose={close}
      locked={isAssigning}
      title={t("coach.nutrition.assignClient")}
      footer={
        <AdminButton
          variant="primary"
          size="full"
          disabled={!clientId || isReading || isAssigning}
          onPress={assign}
        >
          {t(isAssigning ? "loading" : "coach.nutrition.assign")}
        </AdminButton>
      }
    >
      {days ? <Text tone="secondary">{factsOnOneLine([template.name, days])}</Text> : null}
      <ClientField value={clientId} disabled={isAssigning} onChange={setClientId} />
      <FollowedPlanNote clientId={clientId} />
      {error ? (
        <Text role="alert" tone="inherit" className="text-14 text-m-error">
          {failureText(error, t("coach.nutrition.assignError"))}
        </Text>
      ) : null}
    </AdminModal>
  );
}
