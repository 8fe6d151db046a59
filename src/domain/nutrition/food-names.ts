import { normalizeForSearch } from "@/i18n/normalize-for-search";
import type { LocalizedText } from "../records";
import { localizedName } from "../replies";

const ARABIC_LETTER = /[\u0600-\u06FF]/;

/** The language in which a search text matches a food's name; null if that is unknown. */
export function foodNameLanguageForQuery(
  name: LocalizedText | undefined,
  text: string,
  locale: string,
): string | null {
  if (typeof name !== "object" || name === null) return null;
  const typed = normalizeForSearch(text);
  if (typed.length < 2) return null;
  const languages = [...new Set([locale, "en", ...Object.keys(name)])].filter((language) => name[language]);
  const names = languages.map((language) => ({ language, name: normalizeForSearch(name[language] ?? "") }));
  const words = typed.split(/\s+/).filter((word) => word.length > 1);
  const found =
    names.find((one) => one.name.includes(typed)) ??
    names.find((one) => words.some((word) => one.name.includes(word)));
  if (found) return found.language;
  return ARABIC_LETTER.test(text) && name.ar ? "ar" : null;
}

/** A food's name in the language that it was found in, else in that of the interface. */
export const foodNameForQuery = (name: LocalizedText | undefined, text: string, locale: string): string =>
  localizedName(name, foodNameLanguageForQuery(name, text, locale) ?? locale);
