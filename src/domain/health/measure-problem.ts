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
 * Why a typed text is no such figure of a person; null when it is one, or empty. A missed comma makes 825 kg of 82.5, a
 * misplaced one 8.25.
 */
export function problemWith(field: MeasureField, text: string, t: Translate): string | null {
  const figure = typedMeasure(text);
  const bound = boundOf(field);
  if (figure === undefined) return t("coach.settings.notANumber");
  if (figure === null || isInBounds(bound, figure)) return null;
  const { min, max } = PROFILE_BOUNDS[bound];
  return t("adminx.clientForm.outOfRange", { min, max });
}
