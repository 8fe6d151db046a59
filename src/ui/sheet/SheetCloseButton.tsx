import { useI18n } from "@/i18n/provider";
import { IconButton } from "../IconButton";

export interface SheetCloseButtonProps {
  onPress: () => void;
  disabled?: boolean;
}

export function SheetCloseButton({ onPress, disabled }: SheetCloseButtonProps) {
  const { t } = useI18n();
  return (
    <IconButton
      n="ph-x"
      s={18}
      size={36}
      className="bg-m-action"
      iconClassName="text-m-text"
      accessibilityLabel={t("common.close")}
      disabled={disabled}
      onPress={onPress}
    />
  );
}
