import { View } from "react-native";
import type { Translate } from "@/i18n/translate";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";

interface StatusActionsProps {
  status: string | null | undefined;
  /** A decision is in flight. */
  isBusy: boolean;
  onApprove: () => void;
  onReject: () => void;
  t: Translate;
}

/**
 * Approves or rejects a pending record. A component of its own, so that a table's "actions" column shows it in the row:
 * bare icon buttons would become swipe actions.
 */
export function StatusActions({ status, isBusy, onApprove, onReject, t }: StatusActionsProps) {
  if (status !== "pending") return null;
  return (
    // So far apart that no touch beside one of them counts for the other.
    <View className="flex-row gap-12">
      <AdminIconButton
        icon="ph-check"
        label={t("adminx.approve")}
        variant="ghost"
        size={32}
        active
        isIrreversible
        disabled={isBusy}
        onPress={onApprove}
      />
      <AdminIconButton
        icon="ph-x"
        label={t("adminx.reject")}
        variant="ghost"
        size={32}
        tone="danger"
        isIrreversible
        disabled={isBusy}
        onPress={onReject}
      />
    </View>
  );
}
