import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Text } from "../../Text";
import { AdminButton } from "../AdminButton";

export interface SelectionBarProps {
  count: number;
  /** Deletes the selected rows. If it rejects, the question stays for a retry. */
  onDelete: () => Promise<void>;
}

/** Deletes the selected rows of a list, after asking. */
export function SelectionBar({ count, onDelete }: SelectionBarProps) {
  const { t } = useI18n();
  const [step, setStep] = useState<"offer" | "ask" | "delete">("offer");
  const isDeleting = step === "delete";
  if (count === 0) return null;
  const confirm = () => {
    setStep("delete");
    onDelete().then(
      () => setStep("offer"),
      () => setStep("ask"),
    );
  };
  if (step === "offer") {
    return (
      <AdminButton
        variant="destructive"
        size="sm"
        startIcon="ph-trash"
        className="self-end"
        onPress={() => setStep("ask")}
      >
        {t("dataTable.deleteSelected")}
      </AdminButton>
    );
  }
  return (
    <View className="flex-row flex-wrap items-center justify-end gap-8">
      <Text className="shrink text-13">{t("dataTable.deleteSelectedConfirm", { count })}</Text>
      <AdminButton size="sm" disabled={isDeleting} onPress={() => setStep("offer")}>
        {t("cancel")}
      </AdminButton>
      <AdminButton
        variant="destructive"
        size="sm"
        startIcon="ph-trash"
        loading={isDeleting}
        disabled={isDeleting}
        onPress={confirm}
      >
        {t(isDeleting ? "common.deleting" : "dataTable.deleteSelected")}
      </AdminButton>
    </View>
  );
}
