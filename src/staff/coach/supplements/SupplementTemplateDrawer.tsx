import type { SupplementTemplate } from "@/domain/nutrition/records";
import { entriesFromPlanRows, entriesToPayload } from "@/domain/nutrition/supplement-timings";
import { useSaveSupplementTemplate } from "@/hooks/nutrition/plan-supplements";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { type EditedFields, FieldsUnread, useEditedFields } from "./edited-fields";
import { SupplementPlanEditor } from "./SupplementPlanEditor";
import { useCoachSupplementCatalogue } from "./use-coach-supplement-catalogue";

type Template = SupplementTemplate & { id: string };

interface SupplementTemplateDrawerProps extends Omit<EditedFields<Template>, "fieldsOf"> {
  open: boolean;
  onClose: () => void;
}

/** The search field and the first three matches. */
const ABOVE_KEYBOARD = 180;

const fieldsOf = (template: Template | null) => ({
  name: template?.name ?? "",
  // It doesn't show here, but it goes where it isn't sent.
  description: template?.description?.trim() || null,
  entries: entriesFromPlanRows(template?.supplements),
});

/** The editor of a supplement plan that is handed out to clients. Mount it for each opening. */
export function SupplementTemplateDrawer({ open, onClose, ...source }: SupplementTemplateDrawerProps) {
  const { t } = useI18n();
  const { record, list } = source;
  const { fields, canEdit, change, isChanged } = useEditedFields({ ...source, fieldsOf });
  const name = fields.name.trim();
  const offer = useCoachSupplementCatalogue(open);
  const { mutate, isPending } = useSaveSupplementTemplate({
    tellFailure: "supplementPlan.saveFailed",
    onSuccess: () => toast.success(t("supplementPlan.templates.saved")),
  });
  const save = () =>
    mutate(
      {
        id: record?.id,
        name,
        description: fields.description,
        supplements: entriesToPayload(fields.entries),
      },
      { onSuccess: onClose },
    );
  return (
    <AdminDrawer
      open={open}
      onClose={onClose}
      locked={isPending}
      isUnsaved={isChanged && !isPending}
      size="lg"
      bottomOffset={ABOVE_KEYBOARD}
      title={t(record ? "supplementPlan.templates.edit" : "supplementPlan.templates.new")}
      footer={
        <AdminButton variant="primary" size="full" disabled={!canEdit || isPending || !name} onPress={save}>
          {t(isPending ? "loading" : "save")}
        </AdminButton>
      }
    >
      <FieldsUnread list={list} canEdit={canEdit} loadError={t("supplementPlan.templates.loadError")} />
      <TextField
        label={t("supplementPlan.templates.name")}
        value={fields.name}
        disabled={!canEdit}
        onChangeText={(typed) => change({ name: typed })}
      />
      <Text className="font-semibold text-14">{t("supplementPlan.title")}</Text>
      <SupplementPlanEditor
        entries={fields.entries}
        canEdit={canEdit}
        onChange={(entries) => change({ entries })}
        offer={offer}
      />
    </AdminDrawer>
  );
}
