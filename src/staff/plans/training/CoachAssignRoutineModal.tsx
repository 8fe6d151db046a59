import { useState } from "react";
import { View } from "react-native";
import type { LocalizedText } from "@/domain/records";
import { localizedName, unwrap } from "@/domain/replies";
import { displayName } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { usePlanCopies } from "@/hooks/training/plan-copies";
import { useAssignProgram } from "@/hooks/training/programs";
import { useAssignRoutine } from "@/hooks/training/routines";
import { bidiIsolated } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Field, Label } from "@/ui/staff/Field";
import { Input } from "@/ui/staff/Input";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import { ClientChoice } from "./ClientChoice";

export interface PlanToGive {
  id?: string;
  name?: LocalizedText;
  title?: LocalizedText;
}

interface CoachAssignRoutineModalProps {
  plan: PlanToGive | null;
  /** Made for this client alone, and deleted once they have their copy. */
  isDraft?: boolean;
  /** A program is copied with all its days. */
  kind?: "program" | "routine";
  open: boolean;
  onClose: () => void;
  /** Called once the client has the copy, with the id of its program. */
  onAssigned?: (programId: string | null) => void;
  /** The client, where there is nothing to choose. */
  lockedClientId?: string;
  lockedClientName?: string;
}

/** Gives a client a copy of a plan, under another name if the coach likes. The plan itself stays as it is. */
export function CoachAssignRoutineModal({ open, plan, ...props }: CoachAssignRoutineModalProps) {
  const { shown, opening } = useRetainedValue(open && plan);
  return shown && <Assignment key={opening} {...props} open={open} plan={shown} />;
}

function Assignment({
  plan,
  isDraft = false,
  kind = "routine",
  open,
  onClose,
  onAssigned,
  lockedClientId,
  lockedClientName = "",
}: CoachAssignRoutineModalProps & { plan: PlanToGive }) {
  const { t, locale, isRtl } = useI18n();
  const [chosen, setChosen] = useState<CoachClient | null>(null);
  const [typedName, setTypedName] = useState("");
  const client = lockedClientId ? { id: lockedClientId, name: lockedClientName } : chosen;
  const clientId = client?.id ?? "";
  const clientName = client ? displayName(client) : "";
  const planId = plan.id ?? "";
  const planName = localizedName(plan.name, locale) || localizedName(plan.title, locale);

  // Fetches the client's plans before: after a lost response, they tell whether the copy was made.
  usePlanCopies({ kind, planId, clientId });
  const program = useAssignProgram({ tellFailure: "app.library.error" });
  const routine = useAssignRoutine({ tellFailure: "app.library.error" });
  const isAssigning = program.isPending || routine.isPending;

  const finish = (programId: string | null = null) => {
    onClose();
    onAssigned?.(programId);
  };
  const assign = () => {
    const name = typedName.trim() || undefined;
    if (kind === "program")
      program.mutate(
        { programId: planId, clientId, title: name },
        { onSuccess: (copy) => finish(unwrap(copy)?.programId) },
      );
    else
      routine.mutate(
        { sourceRoutineId: planId, targetClientId: clientId, routineName: name },
        { onSuccess: () => finish() },
      );
  };

  const footer = (
    <View className="flex-row">
      <AdminButton disabled={isAssigning} onPress={onClose}>
        {t("cancel")}
      </AdminButton>
      <AdminButton
        isIrreversible
        variant="primary"
        disabled={!planId || !clientId || isAssigning}
        onPress={assign}
      >
        {t(isAssigning ? "coach.assignRoutine.assigning" : "coach.assignRoutine.assign")}
      </AdminButton>
    </View>
  );
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      locked={isAssigning}
      title={t("coach.assignRoutine.title")}
      footer={footer}
    >
      {/* The text may begin with a name in another script, which would set its direction. */}
      <Text
        tone="secondary"
        className="text-14"
        style={{ writingDirection: isRtl ? "rtl" : "ltr", textAlign: ALIGN_TO_START }}
      >
        {clientName
          ? t(isDraft ? "coach.assignRoutine.draftNote" : "coach.assignRoutine.copyNote", {
              routine: bidiIsolated(planName),
              client: bidiIsolated(clientName),
            })
          : planName}
      </Text>
      <Field>
        <Label>{t("coach.assignRoutine.programNameFor", { name: clientName || "…" })}</Label>
        <Input
          value={typedName}
          onChangeText={setTypedName}
          placeholder={planName || t("coach.assignRoutine.namePlaceholder")}
          disabled={isAssigning}
        />
      </Field>
      {lockedClientId ? null : <ClientChoice value={chosen} disabled={isAssigning} onChange={setChosen} />}
    </AdminModal>
  );
}
