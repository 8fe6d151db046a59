import { asTyped } from "@/i18n/as-typed";
import type { LocalizedText } from "../records";
import { localizedName } from "../replies";

const ARABIC_LETTER = /[\u0600-\u06FF]/;

/** The language of a food's name in which somebody searches for it; null when that can't be told. */
export function foodNameLanguageForQuery(
  name: LocalizedText | undefined,
  text: string,
  locale: string,
): string | null {
  if (typeof name !== "object" || name === null) return null;
  const typed = asTyped(text);
  if (typed.length < 2) return null;
  const languages = [...new Set([locale, "en", ...Object.keys(name)])].filter((language) => name[language]);
  const names = languages.map((language) => ({ language, name: asTyped(name[language] ?? "") }));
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
