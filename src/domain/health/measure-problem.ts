import type { Translate } from "@/i18n/translate";
import type { BodySite } from "../day/body-map-sites";
import { typedMeasure } from "../numbers";
import { type BodyValue, isInBounds, PROFILE_BOUNDS } from "../nutrition/body-data";

export type MeasureField = "weight" | "bodyFat" | BodySite;

const boundOf = (field: MeasureField): BodyValue => {
  if (field === "weight") return "weightKg";
  return field === "bodyFat" ? "bodyFatPercent" : "girthCm";
};

/**
 * The validation error of a typed body value; null if it is valid or empty. The bounds catch a missed or misplaced
 * comma, which makes 825 or 8.25 kg of 82.5.
 */
export function measureProblem(field: MeasureField, text: string, t: Translate): string | null {
  const figure = typedMeasure(text);
  const bound = boundOf(field);
  if (figure === undefined) return t("coach.settings.notANumber");
  if (figure === null || isInBounds(bound, figure)) return null;
  const { min, max } = PROFILE_BOUNDS[bound];
  return t("adminx.clientForm.outOfRange", { min, max });
}
