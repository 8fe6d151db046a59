import { useState } from "react";
import type { SupplementTemplate } from "@/domain/nutrition/records";
import {
  NO_PLAN_CHANGES,
  supplementPlanChanges,
  withTemplateChanges,
} from "@/domain/nutrition/supplement-plan-changes";
import { entriesFromPlanRows, entriesToPayload } from "@/domain/nutrition/supplement-timings";
import { useSaveSupplementTemplate } from "@/hooks/nutrition/plan-supplements";
import { useRecordForm } from "@/hooks/record-form";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import type { EditorProps } from "../../directory/use-directory";
import { SupplementPlanEditor } from "./SupplementPlanEditor";
import { useCoachSupplementCatalogue } from "./use-coach-supplement-catalogue";

/** Height of the search field and the first three matches. */
const ABOVE_KEYBOARD = 180;

/** The editor of a supplement plan, of which clients get copies. Needs a new `key` for each opening. */
export function SupplementTemplateDrawer({
  open,
  onClose,
  record: template,
}: EditorProps<SupplementTemplate>) {
  const { t } = useI18n();
  const form = useRecordForm(template && { name: template.name ?? "" }, { name: "" });
  const [planChanges, setPlanChanges] = useState(NO_PLAN_CHANGES);
  const stored = entriesFromPlanRows(template?.supplements);
  const entries = withTemplateChanges(stored, planChanges);
  const isPlanChanged =
    JSON.stringify(entriesToPayload(entries)) !== JSON.stringify(entriesToPayload(stored));
  const offer = useCoachSupplementCatalogue(open);
  const { mutate, isPending } = useSaveSupplementTemplate({
    tellFailure: "supplementPlan.saveFailed",
    onSuccess: () => toast.success(t("supplementPlan.templates.saved")),
  });
  /** Applied to the latest version, as another window may have changed it. */
  const change = (latest: SupplementTemplate) => ({
    name: (form.changes.name ?? latest.name ?? "").trim(),
    // Not shown here, but the server deletes it if it isn't sent.
    description: latest.description?.trim() || null,
    supplements: entriesToPayload(withTemplateChanges(entriesFromPlanRows(latest.supplements), planChanges)),
  });
  return (
    <AdminDrawer
      open={open}
      onClose={onClose}
      locked={isPending}
      isUnsaved={(form.isChanged || isPlanChanged) && !isPending}
      size="lg"
      bottomOffset={ABOVE_KEYBOARD}
      title={t(template ? "supplementPlan.templates.edit" : "supplementPlan.templates.new")}
      footer={
        <AdminButton
          variant="primary"
          size="full"
          disabled={isPending || !form.fields.name.trim()}
          onPress={() => mutate({ read: template, change }, { onSuccess: onClose })}
        >
          {t(isPending ? "loading" : "save")}
        </AdminButton>
      }
    >
      <TextField
        label={t("supplementPlan.templates.name")}
        value={form.fields.name}
        onChangeText={(name) => form.change({ name })}
      />
      <Text className="font-semibold text-14">{t("supplementPlan.title")}</Text>
      <SupplementPlanEditor
        entries={entries}
        onChange={(edited) => setPlanChanges(supplementPlanChanges(stored, edited))}
        offer={offer}
      />
    </AdminDrawer>
  );
}
