import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/Text";

interface ConfirmPanelProps {
  message: string;
  confirmLabel: string;
  busy: boolean;
  className?: string;
  onCancel: () => void;
  onConfirm: () => void;
}

/** An inline confirmation before something is cleared. */
export function ConfirmPanel({
  message,
  confirmLabel,
  busy,
  className,
  onCancel,
  onConfirm,
}: ConfirmPanelProps) {
  const { t } = useI18n();
  return (
    <View role="alert" className={cn("gap-12 rounded-14 bg-m-action p-12", className)}>
      <Text className="text-14">{message}</Text>
      <View className="flex-row flex-wrap justify-end gap-8">
        <Button variant="outlined" size="small" disabled={busy} onPress={onCancel}>
          {t("app.dialog.common.cancel")}
        </Button>
        <Button variant="contained" color="error" size="small" disabled={busy} onPress={onConfirm}>
          {confirmLabel}
        </Button>
      </View>
    </View>
  );
}
