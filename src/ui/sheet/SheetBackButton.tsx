import { useI18n } from "@/i18n/provider";
import { IconButton } from "../IconButton";

export interface SheetBackButtonProps {
  onPress: () => void;
  label?: string;
  disabled?: boolean;
}

export function SheetBackButton({ onPress, label, disabled }: SheetBackButtonProps) {
  const { t } = useI18n();
  return (
    <IconButton
      n="ph-caret-left"
      mirrorInRtl
      s={18}
      size={36}
      isAlone
      className="bg-m-action"
      iconClassName="text-m-text"
      accessibilityLabel={label || t("app.sheet.back")}
      disabled={disabled}
      onPress={onPress}
    />
  );
}
