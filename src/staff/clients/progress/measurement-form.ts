import { typedMeasure } from "@/domain/numbers";
import { type BodyValue, isInBounds, PROFILE_BOUNDS } from "@/domain/nutrition/body-data";
import type { TextKey, Translate } from "@/i18n/translate";

export const MEASUREMENT_FIELDS = [
  "weight",
  "bodyFat",
  "chest",
  "waist",
  "hips",
  "arms",
  "thighs",
] as const satisfies string[];

export type MeasurementField = (typeof MEASUREMENT_FIELDS)[number];

/** What staff type about a client's body, in kilograms and centimetres. */
export type MeasurementTexts = Readonly<Record<MeasurementField, string>>;

export const NOTHING_MEASURED: MeasurementTexts = {
  weight: "",
  bodyFat: "",
  chest: "",
  waist: "",
  hips: "",
  arms: "",
  thighs: "",
};

export const placeholderOf = (field: MeasurementField): TextKey =>
  field === "weight" || field === "bodyFat"
    ? `progress.metrics.${field}Placeholder`
    : "progress.metrics.measurementPlaceholder";

/** A missed comma makes 825 kg of 82.5. */
const BOUNDED: { readonly [Field in MeasurementField]?: BodyValue } = {
  weight: "weightKg",
  bodyFat: "bodyFatPercent",
};

/** Why a typed text is no such figure of a person; null when it is one, or empty. */
export function problemWith(field: MeasurementField, text: string, t: Translate): string | null {
  const figure = typedMeasure(text);
  const bounded = BOUNDED[field];
  if (figure === undefined) return t("coach.settings.notANumber");
  if (figure === null || !bounded || isInBounds(bounded, figure)) return null;
  const { min, max } = PROFILE_BOUNDS[bounded];
  return t("adminx.clientForm.outOfRange", { min, max });
}

/** The typed figures, null for those left out; null as a whole when nothing was typed. */
export function typedMeasurements(texts: MeasurementTexts): Record<MeasurementField, number | null> | null {
  const figures = MEASUREMENT_FIELDS.map((field) => [field, typedMeasure(texts[field]) ?? null] as const);
  return figures.some(([, figure]) => figure !== null)
    ? (Object.fromEntries(figures) as Record<MeasurementField, number | null>)
    : null;
}
