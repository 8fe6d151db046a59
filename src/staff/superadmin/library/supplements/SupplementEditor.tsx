import type { Supplement } from "@/domain/nutrition/records";
import { changedSupplement, newSupplement, supplementToForm } from "@/domain/staff/console-catalogue";
import { useRecordForm } from "@/hooks/record-form";
import { useCreateSaSupplement, useUpdateSaSupplement } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { SelectField } from "@/ui/forms/SelectField";
import { TextField } from "@/ui/TextField";
import { EditorSheet } from "../../../directory/EditorSheet";
import type { EditorProps } from "../../../directory/use-directory";
import { useSaving } from "../../../directory/use-saving";
import { NameFields } from "../NameFields";

const STATUSES = ["approved", "pending", "rejected"] as const;

/** Adds a supplement to the catalogue, or corrects one. */
export function SupplementEditor({ record: supplement, ...sheet }: EditorProps<Supplement>) {
  const { t } = useI18n();
  const form = useRecordForm(supplement && supplementToForm(supplement), supplementToForm({}));
  const { fields, change } = form;
  const create = useCreateSaSupplement();
  const update = useUpdateSaSupplement();
  const { isSaving, save } = useSaving(sheet);

  const send = () =>
    form.send({
      make: (all) => create.mutateAsync(newSupplement(all)),
      change: (changes) =>
        update.mutateAsync({
          id: supplement?.id ?? "",
          ...changedSupplement(fields, changes, supplement ?? {}),
        }),
    });
  return (
    <EditorSheet
      {...sheet}
      title={t(supplement ? "edit" : "adminx.newSupplement")}
      canSave={fields.nameEn.trim() !== ""}
      isChanged={form.isChanged}
      isSaving={isSaving}
      onSave={() => save(send)}
    >
      <NameFields fields={fields} change={change} />
      <TextField
        label={t("adminx.brand")}
        value={fields.brand}
        onChangeText={(brand) => change({ brand })}
        autoComplete="off"
      />
      <TextField
        label={t("adminx.category")}
        value={fields.category}
        onChangeText={(category) => change({ category })}
        autoComplete="off"
        autoCapitalize="none"
      />
      <SelectField
        label={t("adminx.status")}
        value={fields.status}
        onChange={(status) => change({ status })}
        options={STATUSES.map((status) => ({ value: status as string, label: t(`adminx.${status}`) }))}
      />
    </EditorSheet>
  );
}
