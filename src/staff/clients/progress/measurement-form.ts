import type { MeasureField } from "@/domain/health/measure-problem";
import { typedMeasure } from "@/domain/numbers";
import type { TextKey } from "@/i18n/translate";

export const MEASUREMENT_FIELDS = [
  "weight",
  "bodyFat",
  "chest",
  "waist",
  "hips",
  "arms",
  "thighs",
] as const satisfies MeasureField[];

export type MeasurementField = (typeof MEASUREMENT_FIELDS)[number];

/** The texts of the measurement form, in kilograms and centimetres. */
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

/** The typed figures, null for empty fields; null instead of the record if all are empty. */
export function typedMeasurements(texts: MeasurementTexts): Record<MeasurementField, number | null> | null {
  const figures = MEASUREMENT_FIELDS.map((field) => [field, typedMeasure(texts[field]) ?? null] as const);
  return figures.some(([, figure]) => figure !== null)
    ? (Object.fromEntries(figures) as Record<MeasurementField, number | null>)
    : null;
}
