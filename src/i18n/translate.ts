import { dictionaryOf, type LanguageCode, type TextKey } from "./dictionaries";
import { groupOf } from "./groups";

export type { LanguageCode, TextKey };

export const LOCALES: readonly LanguageCode[] = ["en", "de", "ar"];

/** Named values for the placeholders of a text. `count`, else `n`, also chooses the singular. */
export type TextParams = Readonly<Record<string, string | number | null | undefined>>;

/** The function `t` that screens get from `useI18n`. */
export type Translate = (key: TextKey, params?: TextParams) => string;

export const isLanguageCode = (value: unknown): value is LanguageCode =>
  LOCALES.some((code) => code === value);

/** Makes a key of a value that the server sent. Whoever calls it has looked at what can come. */
export const textKeyFrom = (text: string): TextKey => text as TextKey;

/** The text of a key that was made of a value; what stands in its place when nobody has written one. */
export function textOr(t: Translate, key: string, otherwise: string): string {
  const text = t(textKeyFrom(key));
  return text === key ? otherwise : text;
}

/** A text in a language, else in English, else the key. */
export function translate(language: LanguageCode, key: TextKey, params?: TextParams): string {
  const own = dictionaryOf(language);
  const singular = params && isOne(params.count ?? params.n) ? own[key.concat("_one")] : undefined;
  const found = singular ?? own[key] ?? dictionaryOf("en")[key];
  if (typeof found === "string") return params ? filled(found, params) : found;
  // A list or a group goes out as it is. No `TextKey` names a group, and `textList` reads the list.
  const other = found ?? groupOf(own, key);
  return other === undefined ? key : (other as string);
}

/** The texts of the one key that holds a list: the seven short names of the days, Sunday first. */
export function textList(language: LanguageCode, key: "app.day.weekdaysShort"): readonly string[] {
  const found: unknown = dictionaryOf(language)[key];
  return Array.isArray(found) ? found : [];
}

const isOne = (value: unknown): boolean =>
  value === 1 ||
  (typeof value === "string" && /^\s*[+-]?(\d+\.?\d*|\.\d+)\s*$/.test(value) && Number(value) === 1);

/** Puts named values in the place of placeholders; unknown ones stay. */
export const filled = (text: string, params: TextParams): string =>
  text.replace(/\{(\w+)\}/g, (whole, name: string) => String(params[name] ?? whole));

/** Names one after another, with the comma of the language. */
export const listed = (names: readonly string[], t: Translate): string => names.join(t("common.listComma"));

/** A name in several languages, as records of the server hold it. */
export type LocalizedText = string | Readonly<Record<string, string | null | undefined>> | null | undefined;

/** The entry of the language, else the English one, else the first. An empty entry is returned empty. */
export function tField(value: LocalizedText, language: string): string {
  if (value === null || value === undefined) return "";
  if (typeof value === "string") return value;
  return value[language] ?? value.en ?? Object.values(value)[0] ?? "";
}
