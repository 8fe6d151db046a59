import { parseTimestamp, parseWallTime } from "../dates";
import type { Measurement } from "../day/records";
import { enteredNumber } from "../numbers";
import {
  type BmiCategory,
  bmiCategory,
  calculateBmi,
  calculateMacroTargets,
  calculateTdee,
  estimateBodyFatPercent,
  type MacroTargets,
} from "./body-calculator";
import { createFormFromProfile, normalizeActivityLevel, previewTargets } from "./calculator-form";
import type { NutritionProfile } from "./records";

interface BodyValues {
  weightKg: number;
  heightCm: number;
  ageYears: number;
  gender: string;
  activityLevel: string;
  goal: string;
  /** As it was measured. */
  bodyFat?: number | null;
}

export interface BodyEstimate extends Partial<MacroTargets> {
  bmi: number | null;
  category: BmiCategory | null;
  bodyFat: number | null;
  /** The body fat was measured, not worked out. */
  measuredBodyFat: boolean;
  estimatedBodyFat: number | null;
  /** The energy that keeps the weight, in kilocalories a day. */
  tdee: number | null;
  targetCalories?: number;
}

export function bodyEstimate({
  weightKg,
  heightCm,
  ageYears,
  gender,
  activityLevel,
  goal,
  bodyFat = null,
}: BodyValues): BodyEstimate {
  const bmi = calculateBmi(weightKg, heightCm);
  const tdee = calculateTdee(weightKg, heightCm, ageYears, gender, activityLevel);
  const estimatedBodyFat = estimateBodyFatPercent(bmi, ageYears, gender);
  return {
    bmi,
    category: bmiCategory(bmi),
    bodyFat: bodyFat ?? estimatedBodyFat,
    measuredBodyFat: bodyFat !== null,
    estimatedBodyFat,
    tdee,
    ...(tdee && calculateMacroTargets(tdee, goal, weightKg)),
  };
}

/** The value if it is above 0, else null: a stored 0 means as little as an empty field. */
export function positiveOrNull(value: unknown): number | null {
  const number = enteredNumber(value);
  return number !== null && number > 0 ? number : null;
}

const timeOf = ({ date, createdAt }: Measurement): number =>
  (date ? parseWallTime(date) : parseTimestamp(createdAt))?.getTime() ?? 0;

const MEASURED = {
  weight: (entry: Measurement) => positiveOrNull(entry.weightKg) ?? positiveOrNull(entry.weight),
  bodyFat: (entry: Measurement) => positiveOrNull(entry.bodyFat),
};

/** The latest measured value; for records of the same time the first in the list. */
export function newestMeasured(
  measurements: readonly Measurement[],
  field: keyof typeof MEASURED,
): number | null {
  let newest: { value: number; time: number } | null = null;
  for (const measurement of measurements) {
    const value = MEASURED[field](measurement);
    const time = timeOf(measurement);
    if (value !== null && (newest === null || time > newest.time)) newest = { value, time };
  }
  return newest?.value ?? null;
}

/** The profile's choices for the calculator, with defaults for missing ones. */
export const bodyChoices = (profile: NutritionProfile | null) => ({
  gender: profile?.gender || "male",
  activityLevel: normalizeActivityLevel(profile?.activityLevel) || "intermediate",
  goal: profile?.goal || "maintenance",
});

/** Whether the client has set a target that differs from the calculated one. */
export const hasOwnTarget = (profile: NutritionProfile | null): boolean => {
  const held = positiveOrNull(profile?.targetCalories);
  return held !== null && held !== previewTargets(createFormFromProfile(profile)).kcal;
};

/** A client's figures from the newest check-ins and the profile; null until weight, height and age are known. */
export function estimateFor(
  measurements: readonly Measurement[],
  profile: NutritionProfile | null,
): BodyEstimate | null {
  const weightKg = newestMeasured(measurements, "weight") ?? positiveOrNull(profile?.weightKg);
  const heightCm = positiveOrNull(profile?.heightCm);
  const ageYears = positiveOrNull(profile?.ageYears);
  if (!weightKg || !heightCm || !ageYears) return null;
  const bodyFat = newestMeasured(measurements, "bodyFat");
  return bodyEstimate({ weightKg, heightCm, ageYears, bodyFat, ...bodyChoices(profile) });
}
