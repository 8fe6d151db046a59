import { useState } from "react";
import { entriesFromPlanRows, entriesToPayload } from "@/domain/nutrition/supplement-timings";
import type { SupplementTemplate } from "@/domain/records";
import { failureText } from "@/hooks/core/write";
import { useSaveSupplementTemplate } from "@/hooks/nutrition/plan-supplements";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { SupplementPlanEditor } from "./SupplementPlanEditor";
import { useCoachSupplementCatalogue } from "./use-coach-supplement-catalogue";

interface SupplementTemplateDrawerProps {
  open: boolean;
  onClose: () => void;
  /** None for a new one. */
  edited: SupplementTemplate | null;
}

/** The editor of a supplement plan that is handed out to clients. Mount it for each opening. */
export function SupplementTemplateDrawer({ open, onClose, edited }: SupplementTemplateDrawerProps) {
  const { t } = useI18n();
  const [name, setName] = useState(edited?.name ?? "");
  const [entries, setEntries] = useState(() => entriesFromPlanRows(edited?.supplements));
  const offer = useCoachSupplementCatalogue(open);
  const { mutate, isPending } = useSaveSupplementTemplate();
  const save = () =>
    mutate(
      {
        id: edited?.id,
        name: name.trim(),
        // It doesn't show here, but it goes where it isn't sent.
        description: edited?.description?.trim() || null,
        supplements: entriesToPayload(entries),
      },
      {
        onSuccess: () => {
          toast.success(t("supplementPlan.templates.saved"));
          onClose();
        },
        onError: (error) => toast.error(failureText(error, t("supplementPlan.saveFailed"))),
      },
    );
  return (
    <AdminDrawer
      open={open}
      onClose={onClose}
      locked={isPending}
      size="lg"
      title={t(edited ? "supplementPlan.templates.edit" : "supplementPlan.templates.new")}
      footer={
        <AdminButton variant="primary" size="full" disabled={isPending || !name.trim()} onPress={save}>
          {t(isPending ? "loading" : "save")}
        </AdminButton>
      }
    >
      <TextField label={t("supplementPlan.templates.name")} value={name} onChangeText={setName} />
      <Text className="font-semibold text-14">{t("supplementPlan.title")}</Text>
      <SupplementPlanEditor entries={entries} onChange={setEntries} offer={offer} />
    </AdminDrawer>
  );
}
