import { useState } from "react";
import { asArray } from "@/domain/replies";
import { displayName, isCoached } from "@/domain/staff/coach-client";
import { failureText } from "@/hooks/failure-text";
import { useActivePlans, useClonePlan } from "@/hooks/nutrition/plans";
import { useReadings } from "@/hooks/readings";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { SelectField } from "@/ui/forms/SelectField";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";

interface AssignTemplateModalProps {
  open: boolean;
  onClose: () => void;
  template: { id: string; name: string };
}

/** Gives a client a copy of a template. */
export function AssignTemplateModal({ open, onClose, template }: AssignTemplateModalProps) {
  const { t } = useI18n();
  const clients = useCoachClientsOverview();
  const { isFailed, isRetrying, retry } = useReadings({ clients });
  const [clientId, setClientId] = useState("");
  const { mutate: copy, isPending: isAssigning, error, reset } = useClonePlan();
  // A copy whose answer gets lost is told by the plans that were there before.
  useActivePlans({ clientId }, { enabled: open && clientId !== "" });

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
        <AdminButton variant="primary" size="full" disabled={!clientId || isAssigning} onPress={assign}>
          {t(isAssigning ? "loading" : "coach.nutrition.assign")}
        </AdminButton>
      }
    >
      {isFailed ? (
        <LoadFailed
          text={t("coach.clientList.loadError")}
          onRetry={() => void retry()}
          retrying={isRetrying}
        />
      ) : (
        <SelectField
          label={t("adminx.clientName")}
          value={clientId}
          disabled={isAssigning}
          options={[
            { value: "", label: t("adminx.selectClient") },
            // The others can't be given anything.
            ...asArray(clients.data)
              .filter(isCoached)
              .map((client) => ({ value: client.id ?? "", label: displayName(client) })),
          ]}
          onChange={setClientId}
        />
      )}
      {error ? (
        <Text role="alert" tone="inherit" className="text-14 text-m-error">
          {failureText(error, t("coach.nutrition.assignError"))}
        </Text>
      ) : null}
    </AdminModal>
  );
}
