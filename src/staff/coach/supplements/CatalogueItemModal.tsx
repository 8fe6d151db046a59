import type { Supplement } from "@/domain/nutrition/records";
import { useRecordForm } from "@/hooks/record-form";
import { useCreateOwnSupplement, useUpdateOwnSupplement } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { TextField } from "@/ui/TextField";
import type { EditorProps } from "../../directory/use-directory";
import { type CatalogueItem, changedItem, itemFrom, itemToPayload, NEW_ITEM } from "./catalogue-item";

/** The editor of a coach's own supplement. Needs a new `key` for each opening. */
export function CatalogueItemModal({ open, onClose, record }: EditorProps<Supplement & { id: string }>) {
  const { t } = useI18n();
  const { fields: item, change, changes, isChanged } = useRecordForm(record && itemFrom(record), NEW_ITEM);
  const telling = { tellFailure: "supplementPlan.saveFailed" } as const;
  const create = useCreateOwnSupplement(telling);
  const update = useUpdateOwnSupplement(telling);
  const isPending = create.isPending || update.isPending;
  const save = () => {
    if (!record) return create.mutate(itemToPayload(item, true), { onSuccess: onClose });
    if (!isChanged) return onClose();
    const changed = (latest: Supplement) => changedItem(latest, changes);
    update.mutate({ read: record, change: changed }, { onSuccess: onClose });
  };
  const field = (name: keyof CatalogueItem, label: string) => (
    <TextField
      size="small"
      label={label}
      value={item[name]}
      onChangeText={(text) => change({ [name]: text })}
    />
  );
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      locked={isPending}
      isUnsaved={isChanged && !isPending}
      title={t(record ? "edit" : "coach.supplements.new")}
      footer={
        <AdminButton variant="primary" size="full" disabled={isPending || !item.nameEn.trim()} onPress={save}>
          {t(isPending ? "loading" : "save")}
        </AdminButton>
      }
    >
      {field("nameEn", `${t("adminx.name")} (EN)`)}
      {field("nameAr", `${t("adminx.name")} (AR)`)}
      {field("nameDe", `${t("adminx.name")} (DE)`)}
      {field("brand", t("adminx.brand"))}
      {field("category", t("adminx.category"))}
      {field("dosage", t("coach.supplements.dosage"))}
    </AdminModal>
  );
}
