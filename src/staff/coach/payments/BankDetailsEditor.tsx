import { View } from "react-native";
import { failureCode } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import type { BankDetails } from "@/domain/records";
import { useSaveCoachBankDetails } from "@/hooks/billing";
import { useRecordForm } from "@/hooks/record-form";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { Field, Label } from "@/ui/staff/Field";
import { Input, type InputProps } from "@/ui/staff/Input";

const EMPTY = { accountHolder: "", iban: "", bic: "", bankName: "" };

const CODE = { autoCapitalize: "characters", autoCorrect: false, isLeftToRight: true } as const;

const FIELDS: readonly [field: keyof typeof EMPTY, label: TextKey, input?: InputProps][] = [
  ["accountHolder", "mobile.bankDetails.accountHolder", { autoCapitalize: "words" }],
  ["iban", "mobile.bankDetails.iban", CODE],
  ["bic", "mobile.bankDetails.bic", CODE],
  ["bankName", "mobile.bankDetails.bankName"],
];

const REFUSALS: Readonly<Record<string, TextKey>> = {
  INVALID_IBAN: "mobile.bankDetails.invalidIban",
  INVALID_BIC: "mobile.bankDetails.invalidBic",
};

interface BankDetailsEditorProps {
  open: boolean;
  onClose: () => void;
  details: BankDetails;
}

/** Sends the numbers as typed, since the server checks them. Needs a new `key` for each opening. */
export function BankDetailsEditor({ open, onClose, details }: BankDetailsEditorProps) {
  const { t } = useI18n();
  const { accountHolder, iban, bic, bankName } = details;
  const { fields, isChanged, change } = useRecordForm(
    { accountHolder: accountHolder ?? "", iban: iban ?? "", bic: bic ?? "", bankName: bankName ?? "" },
    EMPTY,
  );
  const { mutate, isPending } = useSaveCoachBankDetails({
    onSuccess: () => toast.success(t("mobile.bankDetails.saved")),
    onError: (error) => {
      const known = REFUSALS[failureCode(error) ?? ""];
      toast.error(known ? t(known) : failureText(error, t("common.error")));
    },
  });
  return (
    <AdminDrawer
      open={open}
      onClose={onClose}
      isSaving={isPending}
      isUnsaved={isChanged}
      title={t("mobile.bankDetails.title")}
      footer={
        <View className="flex-row gap-10">
          <AdminButton variant="ghost" onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton
            variant="primary"
            disabled={isPending || fields.iban.trim() === ""}
            onPress={() => mutate(fields, { onSuccess: onClose })}
          >
            {t(isPending ? "loading" : "save")}
          </AdminButton>
        </View>
      }
    >
      {FIELDS.map(([field, label, input]) => (
        <Field key={field}>
          <Label>{t(label)}</Label>
          <Input {...input} value={fields[field]} onChangeText={(text) => change({ [field]: text })} />
        </Field>
      ))}
    </AdminDrawer>
  );
}
