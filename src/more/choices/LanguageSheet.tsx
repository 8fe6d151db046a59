import { useState } from "react";
import { useI18n } from "@/i18n/provider";
import type { LanguageCode } from "@/i18n/translate";
import { RestartForLanguageDialog } from "@/ui/RestartForLanguageDialog";
import { ChoiceListSheet } from "./ChoiceListSheet";

interface LanguageSheetProps {
  open: boolean;
  onClose?: () => void;
}

const LANGUAGE_CHOICES = [
  { id: "en", label: "app.more.language.en", description: "app.more.language.ltr" },
  { id: "de", label: "app.more.language.de", description: "app.more.language.ltr" },
  { id: "ar", label: "app.more.language.ar", description: "app.more.language.rtl" },
] as const;

/** Chooses the language. It has to stay mounted while closed, because the restart dialog appears after the sheet. */
export function LanguageSheet({ open, onClose }: LanguageSheetProps) {
  const { t, locale, setLocale } = useI18n();
  const [isRestartOffered, setIsRestartOffered] = useState(false);
  const options = LANGUAGE_CHOICES.map(({ id, label, description }) => ({
    id,
    label: t(label),
    description: t(description),
  }));

  const choose = (code: LanguageCode) => {
    onClose?.();
    if (setLocale(code).needsRestart) setIsRestartOffered(true);
  };
  return (
    <>
      <ChoiceListSheet
        open={open}
        onClose={onClose}
        title={t("app.more.languageTitle")}
        options={options}
        selectedId={locale}
        onSelect={choose}
      />
      <RestartForLanguageDialog open={isRestartOffered} onClose={() => setIsRestartOffered(false)} />
    </>
  );
}
