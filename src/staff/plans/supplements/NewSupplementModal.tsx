import { useState } from "react";
import { View } from "react-native";
import { useCreateOwnSupplement } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { useRetainedValue } from "@/ui/use-retained-value";
import { CoachSupplementForm } from "./CoachSupplementForm";
import { canSaveSupplement, emptySupplementForm, supplementFormToPayload } from "./supplement-form";

interface NewSupplementModalProps {
  open: boolean;
  onClose: () => void;
}

/** Creates a supplement that only this coach has. */
export function NewSupplementModal(props: NewSupplementModalProps) {
  const { shown, opening } = useRetainedValue(props.open);
  return shown && <NewSupplement key={opening} {...props} />;
}

function NewSupplement({ open, onClose }: NewSupplementModalProps) {
  const { t } = useI18n();
  const [form, setForm] = useState(emptySupplementForm);
  const { mutate, isPending } = useCreateOwnSupplement({
    onSuccess: () => toast.success(t("coach.planSupplements.myCreated")),
    onError: () => toast.error(t("coach.planSupplements.myCreateError")),
  });
  const isChanged = JSON.stringify(form) !== JSON.stringify(emptySupplementForm());
  const save = () => mutate(supplementFormToPayload(form), { onSuccess: onClose });
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      locked={isPending}
      isUnsaved={isChanged && !isPending}
      title={t("coach.planSupplements.myNew")}
      footer={
        <View className="flex-row">
          <AdminButton disabled={isPending} onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton variant="primary" disabled={isPending || !canSaveSupplement(form)} onPress={save}>
            {t(isPending ? "loading" : "save")}
          </AdminButton>
        </View>
      }
    >
      <CoachSupplementForm
        form={form}
        setFormField={(field, typed) => setForm((before) => ({ ...before, [field]: typed }))}
      />
    </AdminModal>
  );
}
