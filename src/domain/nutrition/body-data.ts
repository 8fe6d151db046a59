import type { TextKey } from "@/i18n/translate";
import type { BmiCategory } from "./body-calculator";
import type { GENDER_OPTIONS } from "./calculator-form";

/** The valid ranges of body values and of the daily target, both ends included. */
export const PROFILE_BOUNDS = {
  weightKg: { min: 25, max: 300, step: 0.1 },
  heightCm: { min: 100, max: 250, step: 1 },
  ageYears: { min: 13, max: 100, step: 1 },
  bodyFatPercent: { min: 1, max: 70, step: 0.1 },
  girthCm: { min: 10, max: 400, step: 0.1 },
  targetCalories: { min: 800, max: 6000, step: 10 },
} as const;

export type BodyValue = keyof typeof PROFILE_BOUNDS;

export const isInBounds = (key: BodyValue, value: number): boolean =>
  value >= PROFILE_BOUNDS[key].min && value <= PROFILE_BOUNDS[key].max;

interface BmiLook {
  /** The colour of the chip that names the category. */
  color: "success" | "warning" | "error";
  key: TextKey;
}

export const BMI_CATEGORY_META: Readonly<Record<BmiCategory, BmiLook>> = {
  underweight: { color: "warning", key: "progress.weight.bmiUnder" },
  normal: { color: "success", key: "progress.weight.bmiHealthy" },
  overweight: { color: "warning", key: "progress.weight.bmiAbove" },
  obese: { color: "error", key: "progress.weight.bmiHigh" },
};

/** A stored gender may be none of these: it is called "other". */
export const GENDER_LABEL_KEY: Readonly<Record<(typeof GENDER_OPTIONS)[number], TextKey>> = {
  male: "coach.nutrition.genderMale",
  female: "coach.nutrition.genderFemale",
  other: "coach.nutrition.genderOther",
};
