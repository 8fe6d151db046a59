import { useState } from "react";
import type { Supplement } from "@/domain/records";
import { useCreateOwnSupplement, useUpdateSaSupplement } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { TextField } from "@/ui/TextField";
import { type CatalogueItem, itemFrom, itemToPayload, NEW_ITEM } from "./catalogue-item";

interface CatalogueItemModalProps {
  open: boolean;
  onClose: () => void;
  /** None for a new one. */
  edited: Supplement | null;
}

/** The editor of a supplement that the coach has made. Mount it for each opening. */
export function CatalogueItemModal({ open, onClose, edited }: CatalogueItemModalProps) {
  const { t } = useI18n();
  const [item, setItem] = useState(() => (edited ? itemFrom(edited) : NEW_ITEM));
  const telling = { tellFailure: "supplementPlan.saveFailed" } as const;
  const create = useCreateOwnSupplement(telling);
  const update = useUpdateSaSupplement(telling);
  const isPending = create.isPending || update.isPending;
  const save = () => {
    const payload = itemToPayload(item, !edited);
    if (edited?.id) update.mutate({ ...payload, id: edited.id }, { onSuccess: onClose });
    else create.mutate(payload, { onSuccess: onClose });
  };
  const field = (name: keyof CatalogueItem, label: string) => (
    <TextField
      size="small"
      label={label}
      value={item[name]}
      onChangeText={(text) => setItem((before) => ({ ...before, [name]: text }))}
    />
  );
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      locked={isPending}
      title={t(edited ? "edit" : "coach.supplements.new")}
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
