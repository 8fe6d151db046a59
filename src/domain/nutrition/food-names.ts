import type { LocalizedText } from "../records";
import { localizedName } from "../replies";

const ARABIC_VOWELS = /[\u064B-\u0655\u0670]/g;
const ARABIC_LETTER = /[\u0600-\u06FF]/;

/** A text as people type it: without accents, vowel marks and the variants of one Arabic letter. */
const asTyped = (text: string): string =>
  text
    .toLowerCase()
    // Decomposing splits an Alef from its Hamza, which is then one of the marks that go.
    .normalize("NFD")
    .replace(/[\u0300-\u036F]/g, "")
    .replace(ARABIC_VOWELS, "")
    .replace(/[أإآ]/g, "ا")
    .replace(/ة/g, "ه")
    .replace(/ى/g, "ي")
    .trim();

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
