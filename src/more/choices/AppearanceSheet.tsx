import { useI18n } from "@/i18n/provider";
import type { ColorMode } from "@/ui/theme/color-mode";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { ChoiceListSheet } from "./ChoiceListSheet";

interface AppearanceSheetProps {
  open: boolean;
  onClose?: () => void;
}

const APPEARANCE_CHOICES = [
  { id: "light", icon: "ph-sun" },
  { id: "dark", icon: "ph-moon" },
  { id: "system", icon: "ph-device-mobile" },
] as const;

/** Chooses light or dark, or leaves it to the phone. */
export function AppearanceSheet({ open, onClose }: AppearanceSheetProps) {
  const { t } = useI18n();
  const { mode, setMode } = useAppTheme();
  const options = APPEARANCE_CHOICES.map(({ id, icon }) => ({
    id,
    icon,
    label: t(`app.more.appearance.${id}`),
    description: t(`app.more.appearance.${id}Sub`),
  }));

  const choose = (next: ColorMode) => {
    setMode(next);
    onClose?.();
  };
  return (
    <ChoiceListSheet
      open={open}
      onClose={onClose}
      title={t("app.more.appearanceTitle")}
      options={options}
      selectedId={mode}
      onSelect={choose}
    />
  );
}
