import { dictionaryOf, type LanguageCode, type TextKey } from "./dictionaries";
import { groupOf } from "./groups";

export type { LanguageCode, TextKey };

export const LOCALES: readonly LanguageCode[] = ["en", "de", "ar"];

type TextParam = string | number | null | undefined;

/** Named values for the placeholders of a text. `count`, else `n`, also chooses the form for a number. */
export type TextParams = Readonly<Record<string, TextParam>>;

/** A text with a form for 1 requires the number: otherwise "1 exercises" would compile. */
type Counted<Key extends TextKey, Params> = `${Key}_one` extends TextKey
  ? Params extends { readonly count: TextParam } | { readonly n: TextParam }
    ? unknown
    : { readonly say: "how many, as count or n" }
  : unknown;

/** The function `t` that screens get from `useI18n`. */
export type Translate = <Key extends TextKey, Params extends TextParams | undefined = undefined>(
  key: Key & Counted<Key, Params>,
  params?: Params,
) => string;

export const isLanguageCode = (value: unknown): value is LanguageCode =>
  LOCALES.some((code) => code === value);

/** Makes a key from a value of the server. The caller has to know which values are possible. */
export const textKeyFrom = (text: string): TextKey => text as TextKey;

/** The text of a key that was made from a value; `otherwise` if there is none. */
export function textOr(t: Translate, key: string, otherwise: string): string {
  const text = t(textKeyFrom(key));
  return text === key ? otherwise : text;
}

/** A text in a language, else in English, else the key. */
export function translate(language: LanguageCode, key: TextKey, params?: TextParams): string {
  const own = dictionaryOf(language);
  const form = params && formFor(params.count ?? params.n);
  const found = (form && own[key + form]) ?? own[key] ?? dictionaryOf("en")[key];
  if (typeof found === "string") return params ? fillPlaceholders(found, params) : found;
  // Returns a list or a group unchanged. No `TextKey` names a group, and `textList` reads the list.
  const other = found ?? groupOf(own, key);
  return other === undefined ? key : (other as string);
}

// Ready for use: no screen needs it yet.
/** The texts of the one key that holds a list: the seven short names of the days, Sunday first. */
export function textList(language: LanguageCode, key: "app.day.weekdaysShort"): readonly string[] {
  const found: unknown = dictionaryOf(language)[key];
  return Array.isArray(found) ? found : [];
}

/**
 * The suffix of the form for a number, if the language has one. Only Arabic has texts with "_many": there the noun is
 * in the plural only after 3 to 10, and after larger numbers that end like these, such as 103 to 110.
 */
function formFor(value: unknown): "_one" | "_many" | undefined {
  const isNumberText = typeof value === "string" && /^\s*[+-]?(\d+\.?\d*|\.\d+)\s*$/.test(value);
  const count = isNumberText ? Number(value) : value;
  if (count === 1) return "_one";
  if (typeof count !== "number" || !Number.isInteger(count) || count < 11) return undefined;
  const lastTwo = count % 100;
  return lastTwo >= 3 && lastTwo <= 10 ? undefined : "_many";
}

/** Replaces placeholders by named values; unknown ones stay. */
export const fillPlaceholders = (text: string, params: TextParams): string =>
  text.replace(/\{(\w+)\}/g, (whole, name: string) => String(params[name] ?? whole));

/** Names one after another, with the comma of the language. */
export const joinNames = (names: readonly string[], t: Translate): string =>
  names.join(t("common.listComma"));

/** A name in several languages, as records of the server hold it. */
export type LocalizedText = string | Readonly<Record<string, string | null | undefined>> | null | undefined;

/** The entry of the language, else the English one, else the first. An empty entry is returned empty. */
export function tField(value: LocalizedText, language: string): string {
  if (value === null || value === undefined) return "";
  if (typeof value === "string") return value;
  return value[language] ?? value.en ?? Object.values(value)[0] ?? "";
}
