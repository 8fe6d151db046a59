import { type Dictionary, dictionaryOf, type LanguageCode, type TextKey } from "./dictionaries";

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

const singularOf = (key: string): string => key.concat("_one");

/** A text in a language, else in English, else the key. */
export function translate(language: LanguageCode, key: TextKey, params?: TextParams): string {
  const own: Dictionary = isLanguageCode(language) ? dictionaryOf(language) : {};
  const singular = params && isOne(params.count ?? params.n) ? own[singularOf(key)] : undefined;
  const found = singular ?? own[key] ?? dictionaryOf("en")[key];
  // A list or a group keeps its form: whoever asks for such a key reads it through `textList`.
  const other: unknown = typeof found === "string" ? null : (found ?? groupOf(own, key) ?? String(key));
  if (other) return other as string;
  return params ? filled(String(found), params) : String(found);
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
  text.replace(/\{(\w+)\}/g, (whole, name: string) =>
    name in params && params[name] != null ? String(params[name]) : whole,
  );

/** The texts below a key as a tree, put together only when somebody asks. */
function groupOf(own: ReturnType<typeof dictionaryOf>, key: string): unknown {
  const prefix = `${key}.`;
  const group: Record<string, unknown> = {};
  for (const [name, text] of Object.entries(own)) {
    if (!name.startsWith(prefix)) continue;
    const path = name.slice(prefix.length).split(".");
    const last = path.pop() ?? "";
    let place = group;
    for (const step of path) {
      place[step] ??= {};
      place = place[step] as Record<string, unknown>;
    }
    place[last] = text;
  }
  return Object.keys(group).length > 0 ? group : undefined;
}

/** A name in several languages, as records of the server hold it. */
export type LocalizedText = string | Readonly<Record<string, string | null | undefined>> | null | undefined;

/** The entry of the language, else the English one, else the first. An empty entry is returned empty. */
export function tField(value: LocalizedText, language: string): string {
  if (value === null || value === undefined) return "";
  if (typeof value === "string") return value;
  return value[language] ?? value.en ?? Object.values(value)[0] ?? "";
}
