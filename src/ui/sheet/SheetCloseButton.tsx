import { useI18n } from "@/i18n/provider";
import { IconButton } from "../IconButton";
import { useLeave } from "../leaving/leave-guard";

export interface SheetCloseButtonProps {
  onPress: () => void;
  disabled?: boolean;
}

export function SheetCloseButton({ onPress, disabled }: SheetCloseButtonProps) {
  const { t } = useI18n();
  const leave = useLeave();
  return (
    <IconButton
      n="ph-x"
      s={18}
      size={36}
      isAlone
      className="bg-m-action"
      iconClassName="text-m-text"
      accessibilityLabel={t("common.close")}
      disabled={disabled}
      onPress={() => leave(onPress)}
    />
  );
}
