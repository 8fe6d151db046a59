import { View } from "react-native";
import { typedFigure } from "@/domain/numbers";
import { type Bill, billBody, canBeAddress } from "@/domain/staff/issued-bills";
import { useCreateBill, useUpdateBill } from "@/hooks/billing";
import { useRecordForm } from "@/hooks/record-form";
import { useI18n } from "@/i18n/provider";
import { currencyDecimals, typedAmountExample } from "@/ui/forms/money";
import { IconButton } from "@/ui/IconButton";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDateInput } from "@/ui/staff/AdminDateInput";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { Field, Label } from "@/ui/staff/Field";
import { Input } from "@/ui/staff/Input";
import { Textarea } from "@/ui/staff/Textarea";
import { draftOf, EMPTY_BILL, writtenFields } from "./bill-form";

interface BillEditorProps {
  open: boolean;
  onClose: () => void;
  /** Null for a new bill. */
  bill: Bill | null;
  /** The client on whose page the editor opens. Without it a bill is addressed by e-mail. */
  clientId?: string;
  /** For bills without a currency of their own. */
  currency?: string | null;
}

/** Creates a bill, or changes one. Needs a new `key` for each opening. */
export function BillEditor({ open, onClose, bill, clientId, currency }: BillEditorProps) {
  const { t } = useI18n();
  const { fields, changes, isChanged, change } = useRecordForm(bill && draftOf(bill), EMPTY_BILL);
  const create = useCreateBill({ tellFailure: "billing.bills.saveError" });
  const update = useUpdateBill({ tellFailure: "billing.bills.saveError" });
  const isSaving = create.isPending || update.isPending;

  const billedIn = bill?.currency || currency;
  // Only a changed amount needs a check: the stored one is valid.
  const isAmount =
    changes.amount === undefined || typedFigure(changes.amount, currencyDecimals(billedIn)) !== undefined;
  const isAddress = !changes.clientEmail?.trim() || canBeAddress(changes.clientEmail);
  const canSave = fields.title.trim() !== "" && isAmount && isAddress;

  const save = () => {
    if (!canSave || isSaving) return;
    if (bill && !isChanged) return onClose();
    const written = writtenFields(changes);
    const place = { clientId, currency };
    if (bill) update.mutate({ id: bill.id, ...place, changes: written }, { onSuccess: onClose });
    else create.mutate({ ...billBody({}, place), ...written }, { onSuccess: onClose });
  };

  return (
    <AdminDrawer
      open={open}
      onClose={onClose}
      locked={isSaving}
      isUnsaved={isChanged && !isSaving}
      title={t(bill ? "billing.bills.edit" : "billing.bills.new")}
      footer={
        <View className="flex-row gap-10">
          <AdminButton variant="ghost" disabled={isSaving} onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton variant="primary" disabled={!canSave || isSaving} loading={isSaving} onPress={save}>
            {t("save")}
          </AdminButton>
        </View>
      }
    >
      <Field>
        <Label>{t("billing.bills.title")}</Label>
        <Input value={fields.title} onChangeText={(title) => change({ title })} />
      </Field>
      <Field>
        <Label>{t("billing.bills.amount")}</Label>
        <Input
          inputMode="decimal"
          value={fields.amount}
          onChangeText={(amount) => change({ amount })}
          error={!isAmount && t("billing.amountExample", { example: typedAmountExample(billedIn) })}
          suffix={(billedIn || "eur").toUpperCase()}
        />
      </Field>
      <Field>
        <Label>{t("billing.bills.dueDate")}</Label>
        <View className="flex-row items-center gap-8">
          <View className="min-w-0 flex-1">
            <AdminDateInput
              accessibilityLabel={t("billing.bills.dueDate")}
              value={fields.dueDate}
              onChange={(dueDate) => change({ dueDate })}
            />
          </View>
          {fields.dueDate ? (
            <IconButton
              n="ph-x"
              s={16}
              size={40}
              accessibilityLabel={t("common.clear")}
              onPress={() => change({ dueDate: "" })}
            />
          ) : null}
        </View>
      </Field>
      {clientId ? null : (
        <Field>
          <Label>{t("billing.bills.clientEmail")}</Label>
          <Input
            type="email"
            isLeftToRight
            value={fields.clientEmail}
            onChangeText={(clientEmail) => change({ clientEmail })}
            error={!isAddress && t("app.auth.errors.invalidEmail")}
          />
        </Field>
      )}
      <Field>
        <Label>{t("billing.bills.description")}</Label>
        <Textarea
          rows={3}
          value={fields.description}
          onChangeText={(description) => change({ description })}
        />
      </Field>
    </AdminDrawer>
  );
}
