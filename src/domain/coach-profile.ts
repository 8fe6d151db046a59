import { type Translate, textOr } from "@/i18n/translate";
import type { CoachProfile } from "./records";

export const COACH_SPECIALTIES = [
  "strength",
  "bodybuilding",
  "weightLoss",
  "nutrition",
  "powerlifting",
  "crossfit",
  "functional",
  "running",
  "cycling",
  "swimming",
  "triathlon",
  "yoga",
  "pilates",
  "boxing",
  "martialArts",
  "football",
  "basketball",
  "tennis",
  "calisthenics",
  "mobility",
  "rehabilitation",
  "prenatal",
  "seniors",
  "youth",
] as const;

export const COACH_LANGUAGE_OPTIONS = ["en", "de", "ar", "fr", "es", "tr", "it", "ru"] as const;

/** Names that are the same in every language. */
export const COACH_CERTIFICATION_OPTIONS = [
  "NASM-CPT",
  "ACE-CPT",
  "ISSA-CPT",
  "NSCA-CSCS",
  "ACSM-CPT",
  "Precision Nutrition L1",
] as const;

export const COACH_SESSION_MODES = ["online", "in_person", "hybrid"] as const;

/** The texts of a profile's list, without the empty ones. */
export const profileEntries = (list: unknown): string[] =>
  Array.isArray(list) ? list.filter((entry) => typeof entry === "string" && entry !== "") : [];

// Ready for use: no screen needs it yet.
/** The entries of a list that can be chosen as specialties, each once. */
export const allowedSpecialties = (list: unknown): string[] => [
  ...new Set(profileEntries(list).filter((entry) => COACH_SPECIALTIES.some((key) => key === entry))),
];

export const specialtyLabel = (t: Translate, specialty: string): string =>
  textOr(t, `app.auth.specialty.options.${specialty}`, specialty);

export const coachLanguageLabel = (t: Translate, code: string): string => textOr(t, `lang.${code}`, code);

/** The coach's gallery, or the account's picture if the gallery is empty. */
export function coachPhotosFor({ coachGallery, image }: CoachProfile): string[] {
  const gallery = profileEntries(coachGallery);
  return gallery.length > 0 ? gallery : profileEntries([image]);
}
