import { createContext, type ReactNode, useContext, useEffect, useMemo, useState } from "react";
import { onAppEvent } from "@/platform/events";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { setPageLanguage } from "@/platform/text/page-language";
import { TEXTS_EDITED } from "./dictionaries";
import { applyLayoutDirection, currentLocale, isRtlLocale, LOCALE_KEY, readSavedLocale } from "./locale";
import { isLanguageCode, type LanguageCode, LOCALES, type Translate, translate } from "./translate";

export interface I18n {
  locale: LanguageCode;
  /** Switches and saves the language; returns whether the app has to restart for the other direction. */
  setLocale: (code: LanguageCode) => { needsRestart: boolean };
  t: Translate;
  dir: "rtl" | "ltr";
  isRtl: boolean;
  locales: readonly LanguageCode[];
  /** Whether a language was chosen on this device. */
  hasSavedLocale: boolean;
}

const I18nContext = createContext<I18n | null>(null);

const translator =
  (locale: LanguageCode): Translate =>
  (key, params) =>
    translate(locale, key, params);

export function I18nProvider({ children }: { children: ReactNode }) {
  const [chosen, setChosen] = useState(() => ({
    locale: currentLocale(),
    saved: readSavedLocale() !== null,
    t: translator(currentLocale()),
  }));
  const { locale, saved, t } = chosen;
  useEffect(
    () => onAppEvent(TEXTS_EDITED, () => setChosen((same) => ({ ...same, t: translator(same.locale) }))),
    [],
  );
  useEffect(() => setPageLanguage(locale), [locale]);
  const value = useMemo<I18n>(
    () => ({
      locale,
      t,
      dir: isRtlLocale(locale) ? "rtl" : "ltr",
      isRtl: isRtlLocale(locale),
      locales: LOCALES,
      hasSavedLocale: saved,
      setLocale: (code) => {
        if (!isLanguageCode(code)) return { needsRestart: false };
        writeDeviceItem(LOCALE_KEY, code);
        setChosen({ locale: code, saved: true, t: translator(code) });
        return { needsRestart: applyLayoutDirection(code) };
      },
    }),
    [locale, saved, t],
  );
  return <I18nContext.Provider value={value}>{children}</I18nContext.Provider>;
}

export function useI18n(): I18n {
  const value = useContext(I18nContext);
  if (!value) throw new Error("useI18n must be used within I18nProvider");
  return value;
}

/** Only the language; works without a provider, too. */
export function useActiveLocale(): LanguageCode {
  return useContext(I18nContext)?.locale ?? currentLocale();
}
