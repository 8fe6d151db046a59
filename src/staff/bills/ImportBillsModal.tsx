import { useState } from "react";
import { View } from "react-native";
import { useImportBills } from "@/hooks/billing";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Textarea } from "@/ui/staff/Textarea";
import { Text } from "@/ui/Text";

const SAMPLE = [
  "number,title,description,amount,currency,status,dueDate,clientEmail",
  ",Monthly coaching,,99,usd,open,2026-08-01,client@example.com",
].join("\n");

interface ImportBillsModalProps {
  open: boolean;
  onClose: () => void;
}

/** Imports bills from pasted CSV, which the server parses. Closing the dialog keeps the text. */
export function ImportBillsModal({ open, onClose }: ImportBillsModalProps) {
  const { t } = useI18n();
  const [csv, setCsv] = useState("");
  const { mutate, isPending } = useImportBills({
    tellFailure: "billing.bills.importError",
    onSuccess: () => toast.success(t("billing.bills.importSuccess")),
  });
  const send = () =>
    mutate(
      { csv },
      {
        onSuccess: () => {
          setCsv("");
          onClose();
        },
      },
    );
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      locked={isPending}
      title={t("billing.bills.import")}
      footer={
        <View className="flex-row gap-10">
          <AdminButton variant="ghost" disabled={isPending} onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton
            variant="primary"
            disabled={csv.trim() === "" || isPending}
            loading={isPending}
            onPress={send}
          >
            {t("billing.bills.import")}
          </AdminButton>
        </View>
      }
    >
      <Text className="text-13 text-m-muted">{t("billing.bills.importHint")}</Text>
      <Textarea
        rows={10}
        isLeftToRight
        autoCapitalize="none"
        autoCorrect={false}
        accessibilityLabel={t("billing.bills.import")}
        placeholder={SAMPLE}
        value={csv}
        onChangeText={setCsv}
      />
    </AdminModal>
  );
}
