import { joinNames, type Translate } from "@/i18n/translate";

export const COACH_SPECIALIZATION_KEYS = [
  "personalTraining",
  "strength",
  "yoga",
  "nutrition",
  "boxing",
  "running",
  "football",
  "cycling",
  "crossfit",
  "swimming",
  "pilates",
] as const;

export type SpecializationKey = (typeof COACH_SPECIALIZATION_KEYS)[number];

/** How older records write them, in small letters. */
const ALIASES: ReadonlyMap<string, SpecializationKey> = new Map([
  ["strength", "strength"],
  ["strength & conditioning", "strength"],
  ["strength and conditioning", "strength"],
  ["personal training", "personalTraining"],
  ["football", "football"],
  ["soccer", "football"],
  ["crossfit", "crossfit"],
  ["cross fit", "crossfit"],
  ["yoga", "yoga"],
  ["nutrition", "nutrition"],
  ["boxing", "boxing"],
  ["running", "running"],
  ["cycling", "cycling"],
  ["swimming", "swimming"],
  ["pilates", "pilates"],
]);

const isKey = (value: unknown): value is SpecializationKey =>
  COACH_SPECIALIZATION_KEYS.some((key) => key === value);

const keyOf = (piece: string): SpecializationKey | undefined =>
  isKey(piece) ? piece : ALIASES.get(piece.toLowerCase());

const piecesOf = (text: string): string[] =>
  text
    .split(/[,;|]/)
    .map((piece) => piece.trim())
    .filter(Boolean);

/** The specializations that a stored text or list names, each once if it is a text. */
export function parseSpecializationKeys(value: unknown): SpecializationKey[] {
  if (Array.isArray(value)) return value.filter(isKey);
  if (typeof value !== "string") return [];
  return [...new Set(piecesOf(value).flatMap((piece) => keyOf(piece) ?? []))];
}

/** The text to store; null for none. */
export const serializeSpecializationKeys = (keys: unknown): string | null =>
  Array.isArray(keys) && keys.length > 0 ? keys.filter(isKey).join(", ") : null;

export const specializationLabel = (t: Translate, key: SpecializationKey): string =>
  t(`coachProfile.sportOptions.${key}`);

/** What a person reads: the names of the keys, or an older free text as it was entered. */
export function specializationDisplayLabel(value: unknown, t: Translate): string {
  const keys = parseSpecializationKeys(value);
  if (keys.length > 0)
    return joinNames(
      keys.map((key) => specializationLabel(t, key)),
      t,
    );
  return typeof value === "string" ? value.trim() : "";
}
