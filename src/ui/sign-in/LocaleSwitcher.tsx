import { useState } from "react";
import { useI18n } from "@/i18n/provider";
import type { LanguageCode } from "@/i18n/translate";
import { Button } from "../Button";
import { Icon } from "../Icon";
import { Menu } from "../menu/Menu";
import { RestartForLanguageDialog } from "../RestartForLanguageDialog";

/** Shows the language by its code and lets one choose another. */
export function LocaleSwitcher({ className }: { className?: string }) {
  const { t, locale, locales, setLocale } = useI18n();
  const [isChoosing, setIsChoosing] = useState(false);
  const [asksForRestart, setAsksForRestart] = useState(false);
  const choose = (code: LanguageCode) => setAsksForRestart(setLocale(code).needsRestart);

  return (
    <>
      <Button
        color="inherit"
        size="small"
        startIcon={<Icon n="ph-globe-hemisphere-west" s={18} />}
        endIcon={<Icon n="ph-caret-down" s={12} />}
        accessibilityLabel={t("app.shell.langTooltip")}
        onPress={() => setIsChoosing(true)}
        className={className}
      >
        {locale.toUpperCase()}
      </Button>
      <Menu
        open={isChoosing}
        onClose={() => setIsChoosing(false)}
        title={t("language.title")}
        selectedValue={locale}
        items={locales.map((code) => ({
          value: code,
          label: t(`lang.${code}`),
          onPress: () => choose(code),
        }))}
      />
      <RestartForLanguageDialog open={asksForRestart} onClose={() => setAsksForRestart(false)} />
    </>
  );
}
