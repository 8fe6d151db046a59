import { setNextDirection, startedRightToLeft } from "@/platform/layout-direction";
import { preferredLanguages } from "@/platform/preferred-languages";
import { readDeviceItem } from "@/platform/storage";
import { dictionaryOf, type LanguageCode, type TextKey } from "./dictionaries";
import { filled, isLanguageCode, type TextParams } from "./translate";

export const LOCALE_KEY = "korvane.locale";

export function readSavedLocale(): LanguageCode | null {
  const saved = readDeviceItem(LOCALE_KEY);
  return isLanguageCode(saved) ? saved : null;
}

let ofDevice: LanguageCode | undefined;

/** Somebody may change it while the app runs. What is on screen keeps the old one, so all else does too. */
function deviceLocale(): LanguageCode {
  const [device] = preferredLanguages();
  ofDevice ??= isLanguageCode(device) ? device : "en";
  return ofDevice;
}

/** The saved language, else the device's own as it was at the start, else English. */
export const currentLocale = (): LanguageCode => readSavedLocale() ?? deviceLocale();

/** For code outside screens. It knows no singular. */
export function translateOutsideReact(key: TextKey, params?: TextParams): string {
  const found = dictionaryOf(currentLocale())[key] ?? dictionaryOf("en")[key];
  if (typeof found !== "string") return key;
  return params ? filled(found, params) : found;
}

export const isRtlLocale = (code: string): boolean => code === "ar";

/** Whether the app already runs in the direction of a language. */
export const layoutDirectionMatches = (code: string): boolean => startedRightToLeft === isRtlLocale(code);

/** Sets the direction of the next start; true when the app has to start anew for it. */
export function applyLayoutDirection(code: string): boolean {
  setNextDirection(isRtlLocale(code));
  return !layoutDirectionMatches(code);
}
