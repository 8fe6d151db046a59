import type { TextKey, Translate } from "@/i18n/translate";
import { asArray } from "../replies";
import type { PlanSupplement, Supplement } from "./records";

/** When a supplement is taken, in the order in which the choices are offered. */
export const SUPPLEMENT_TIMING_KEYS = {
  morning: "app.day.timing.morning",
  with_meal: "app.day.timing.withMeal",
  pre_workout: "app.day.timing.preWorkout",
  post_workout: "app.day.timing.postWorkout",
  evening: "app.day.timing.evening",
  before_bed: "app.day.timing.beforeBed",
  anytime: "app.day.anytime",
} as const satisfies Record<string, TextKey>;

export type SupplementTiming = keyof typeof SUPPLEMENT_TIMING_KEYS;

export const SUPPLEMENT_TIMINGS = Object.keys(SUPPLEMENT_TIMING_KEYS) as SupplementTiming[];

const SUPPLEMENT_TIMING_ALIASES = new Map<string, SupplementTiming>([
  ["daily", "anytime"],
  ["any", "anytime"],
  ["any_time", "anytime"],
  ["bedtime", "before_bed"],
  ["night", "before_bed"],
  ["with_meals", "with_meal"],
  ["meal", "with_meal"],
  ["preworkout", "pre_workout"],
  ["postworkout", "post_workout"],
]);

/** Normalises a stored timing; an unknown one counts as "anytime". */
export function normalizeSupplementTiming(value: unknown): SupplementTiming {
  const word = String(value || "")
    .trim()
    .toLowerCase()
    .replace(/[\s-]+/g, "_");
  return (
    SUPPLEMENT_TIMINGS.find((timing) => timing === word) ?? SUPPLEMENT_TIMING_ALIASES.get(word) ?? "anytime"
  );
}

export const supplementTimingLabel = (t: Translate, value: unknown): string =>
  t(SUPPLEMENT_TIMING_KEYS[normalizeSupplementTiming(value)]);

/** A supplement of a plan while it is edited; a plan contains each at most once. */
export interface SupplementPlanEntry extends Record<Exclude<keyof PlanSupplement, "id">, unknown> {
  supplementId: string;
  supplement: Supplement | null;
  dosage: string;
  timing: SupplementTiming;
  notes: string;
}

export interface SupplementEntryPayload
  extends Record<Exclude<keyof SupplementPlanEntry, "supplement">, unknown> {
  supplementId: string;
  dosage: string | null;
  timing: string | null;
  notes: string | null;
}

/** The rows of a client's plan or of a template as entries; rows without a supplement are left out. */
export const entriesFromPlanRows = (
  rows: readonly PlanSupplement[] | null | undefined,
): SupplementPlanEntry[] =>
  asArray(rows)
    .map((row) => ({
      supplementId: row?.supplementId || row?.supplement?.id || "",
      supplement: row?.supplement ?? null,
      dosage: row?.dosage || "",
      timing: normalizeSupplementTiming(row?.timing),
      notes: row?.notes || "",
    }))
    .filter(({ supplementId }) => supplementId);

export const entriesToPayload = (entries: readonly SupplementPlanEntry[]): SupplementEntryPayload[] =>
  entries.map(({ supplementId, dosage, timing, notes }) => ({
    supplementId,
    dosage: dosage?.trim() || null,
    timing: timing || null,
    notes: notes?.trim() || null,
  }));

/** A dose in grams with the language's own unit; any other dose as it was written. */
export function localizedDosage(dose: unknown, t: Translate): string {
  const text = String(dose ?? "").trim();
  const grams = /^(\d+(?:[.,]\d+)?)\s*g$/i.exec(text)?.[1];
  return grams ? `${grams} ${t("app.nutritionScreen.unitGram")}` : text;
}
