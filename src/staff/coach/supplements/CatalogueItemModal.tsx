import type { Supplement } from "@/domain/nutrition/records";
import { useCreateOwnSupplement, useUpdateSaSupplement } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { TextField } from "@/ui/TextField";
import { type CatalogueItem, itemFrom, itemToPayload, NEW_ITEM } from "./catalogue-item";
import { type EditedFields, FieldsUnread, useEditedFields } from "./edited-fields";

type Item = Supplement & { id: string };

interface CatalogueItemModalProps extends Omit<EditedFields<Item>, "fieldsOf"> {
  open: boolean;
  onClose: () => void;
}

const fieldsOf = (item: Item | null) => (item ? itemFrom(item) : NEW_ITEM);

/** The editor of a supplement that the coach has made. Mount it for each opening. */
export function CatalogueItemModal({ open, onClose, ...source }: CatalogueItemModalProps) {
  const { t } = useI18n();
  const { record, list } = source;
  const { fields: item, canEdit, change, isChanged } = useEditedFields({ ...source, fieldsOf });
  const telling = { tellFailure: "supplementPlan.saveFailed" } as const;
  const create = useCreateOwnSupplement(telling);
  const update = useUpdateSaSupplement(telling);
  const isPending = create.isPending || update.isPending;
  const save = () => {
    const payload = itemToPayload(item, !record);
    if (record) update.mutate({ ...payload, id: record.id }, { onSuccess: onClose });
    else create.mutate(payload, { onSuccess: onClose });
  };
  const field = (name: keyof CatalogueItem, label: string) => (
    <TextField
      size="small"
      label={label}
      value={item[name]}
      disabled={!canEdit}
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
        <AdminButton
          variant="primary"
          size="full"
          disabled={!canEdit || isPending || !item.nameEn.trim()}
          onPress={save}
        >
          {t(isPending ? "loading" : "save")}
        </AdminButton>
      }
    >
      <FieldsUnread list={list} canEdit={canEdit} loadError={t("coach.planSupplements.loadError")} />
      {field("nameEn", `${t("adminx.name")} (EN)`)}
      {field("nameAr", `${t("adminx.name")} (AR)`)}
      {field("nameDe", `${t("adminx.name")} (DE)`)}
      {field("brand", t("adminx.brand"))}
      {field("category", t("adminx.category"))}
      {field("dosage", t("coach.supplements.dosage"))}
    </AdminModal>
  );
}
