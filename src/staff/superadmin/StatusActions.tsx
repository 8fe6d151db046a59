import { View } from "react-native";
import type { Translate } from "@/i18n/translate";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";

interface StatusActionsProps {
  status: string | null | undefined;
  /** It is being decided on. */
  isBusy: boolean;
  onApprove: () => void;
  onReject: () => void;
  t: Translate;
}

/**
 * Decides on what waits for review. In the column "actions" of a table it stands in the row, for it is a component of
 * its own: bare icon buttons would lie behind it.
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
        isFinal
        disabled={isBusy}
        onPress={onApprove}
      />
      <AdminIconButton
        icon="ph-x"
        label={t("adminx.reject")}
        variant="ghost"
        size={32}
        tone="danger"
        isFinal
        disabled={isBusy}
        onPress={onReject}
      />
    </View>
  );
}
