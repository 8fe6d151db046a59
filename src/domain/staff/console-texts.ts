import { type LocalizedText, type Translate, textOr } from "@/i18n/translate";

// Badge colours and texts for values from the server on the superadmin's screens.

type BadgeVariant = "accent" | "accent2" | "neutral";

/** Any other role has none. */
export const roleVariant: Readonly<Record<string, BadgeVariant | undefined>> = {
  superadmin: "accent2",
  coach: "accent",
  client: "neutral",
};

/** By a record's status in the library, or by the review status of a food. */
export const contentStatusVariant: Readonly<Record<string, BadgeVariant | undefined>> = {
  approved: "accent",
  pending: "accent2",
  rejected: "neutral",
  active: "neutral",
  flagged_for_review: "accent2",
  confirmed_keep: "accent",
};

/** The text of a key built from a value, else the fallback. An empty text counts as missing. */
export const translatedOr = (t: Translate, key: string, fallback: string): string =>
  textOr(t, key, fallback) || fallback;

/** A name in the given language, else in the first one that has it, so that lists of names have no gaps. */
export function localized(value: LocalizedText, locale?: string): string {
  if (value === null || value === undefined) return "";
  if (typeof value === "string") return value;
  const languages = [...(locale ? [locale] : []), "en", "ar", "de"];
  return languages.map((language) => value[language]).find(Boolean) ?? Object.values(value)[0] ?? "";
}
