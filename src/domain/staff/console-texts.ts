import { type LocalizedText, type Translate, textOr } from "@/i18n/translate";

// How the superadmin's screens colour and word what the server says.

type BadgeVariant = "accent" | "accent2" | "neutral";

/** Any other role has none. */
export const roleVariant: Readonly<Record<string, BadgeVariant | undefined>> = {
  superadmin: "accent2",
  coach: "accent",
  client: "neutral",
};

/** By the status of a record in the library, and by how the review of a food stands. */
export const contentStatusVariant: Readonly<Record<string, BadgeVariant | undefined>> = {
  approved: "accent",
  pending: "accent2",
  rejected: "neutral",
  active: "neutral",
  flagged_for_review: "accent2",
  confirmed_keep: "accent",
};

/** The text of a key that was made of a value, else the fallback. An empty text counts as none. */
export const translatedOr = (t: Translate, key: string, fallback: string): string =>
  textOr(t, key, fallback) || fallback;

/** A name in the given language, else in the first one that has it: whoever looks after names sees no gaps. */
export function localized(value: LocalizedText, locale?: string): string {
  if (value === null || value === undefined) return "";
  if (typeof value === "string") return value;
  const languages = [...(locale ? [locale] : []), "en", "ar", "de"];
  return languages.map((language) => value[language]).find(Boolean) ?? Object.values(value)[0] ?? "";
}
