import { readDeviceItem } from "@/platform/storage/device-storage";
import { isRtlLayout, setNextDirection } from "@/platform/text/layout-direction";
import { preferredLanguages } from "@/platform/text/preferred-languages";
import { dictionaryOf, type LanguageCode, type TextKey } from "./dictionaries";
import { fillPlaceholders, isLanguageCode, type TextParams } from "./translate";

export const LOCALE_KEY = "korvane.locale";

export function readSavedLocale(): LanguageCode | null {
  const saved = readDeviceItem(LOCALE_KEY);
  return isLanguageCode(saved) ? saved : null;
}

let ofDevice: LanguageCode | undefined;

/**
 * Cached, since the setting may change while the app runs: what is on screen keeps the old language, so all other texts
 * do, too.
 */
function deviceLocale(): LanguageCode {
  const [device] = preferredLanguages();
  ofDevice ??= isLanguageCode(device) ? device : "en";
  return ofDevice;
}

/** The saved language, else the device's own as it was at the start, else English. */
export const currentLocale = (): LanguageCode => readSavedLocale() ?? deviceLocale();

/** For code outside screens. Doesn't choose the form for a number. */
export function translateOutsideReact(key: TextKey, params?: TextParams): string {
  const found = dictionaryOf(currentLocale())[key] ?? dictionaryOf("en")[key];
  if (typeof found !== "string") return key;
  return params ? fillPlaceholders(found, params) : found;
}

export const isRtlLocale = (code: string): boolean => code === "ar";

/** Whether the app already runs in the direction of a language. */
export const layoutDirectionMatches = (code: string): boolean => isRtlLayout === isRtlLocale(code);

/** Sets the direction of the next start; returns whether the app has to restart for it. */
export function applyLayoutDirection(code: string): boolean {
  setNextDirection(isRtlLocale(code));
  return !layoutDirectionMatches(code);
}
