import { enteredNumber, numberOrZero, roundTo } from "@/domain/numbers";
import { calculateMacros, calculateMacroTargets, calculateTdee } from "@/domain/nutrition/body-calculator";
import { isInBounds } from "@/domain/nutrition/body-data";
import { normalizeActivityLevel } from "@/domain/nutrition/calculator-form";
import type { NutritionProfile } from "@/domain/nutrition/records";

/** The body data from which a target is calculated, and which are saved with it. */
const bodyOf = (profile: NutritionProfile) => ({
  weightKg: numberOrZero(profile.weightKg),
  heightCm: numberOrZero(profile.heightCm),
  ageYears: numberOrZero(profile.ageYears),
  gender: profile.gender || "male",
  activityLevel: normalizeActivityLevel(profile.activityLevel) || "intermediate",
  goal: profile.goal || "maintenance",
});

/** The stored macros, which may differ from those calculated for the calories. */
function storedMacros({ targetProteinG, targetCarbsG, targetFatG }: NutritionProfile) {
  const [protein, carbs, fat] = [targetProteinG, targetCarbsG, targetFatG].map(enteredNumber);
  if (protein == null || carbs == null || fat == null) return null;
  return { targetProteinG: roundTo(protein), targetCarbsG: roundTo(carbs), targetFatG: roundTo(fat) };
}

export interface CalorieTarget {
  /** The daily energy need, and the target suggested for the goal; null if body data are missing. */
  calculation: { tdee: number; suggestion: number } | null;
  /** The field's text: what was typed, else the stored target, else the suggestion. */
  text: string;
  target: number;
  isValid: boolean;
  macros: ReturnType<typeof calculateMacros> | null;
  /** What is saved, for `useUpsertNutritionProfile`. */
  save: { change: NutritionProfile; along: readonly (keyof NutritionProfile)[] };
}

/**
 * The state of editing the daily target. Without typed text the target isn't changed, so one that follows the body data
 * keeps doing so.
 */
export function calorieTarget(profile: NutritionProfile, typed: string | null): CalorieTarget {
  const body = bodyOf(profile);
  const { weightKg, heightCm, ageYears, gender, activityLevel, goal } = body;
  const isBodyKnown =
    isInBounds("weightKg", weightKg) && isInBounds("heightCm", heightCm) && isInBounds("ageYears", ageYears);
  const tdee = isBodyKnown ? calculateTdee(weightKg, heightCm, ageYears, gender, activityLevel) : null;
  const suggested = tdee ? calculateMacroTargets(tdee, goal, weightKg) : null;
  const calculation = tdee && suggested ? { tdee, suggestion: suggested.targetCalories } : null;

  const storedCalories = roundTo(numberOrZero(profile.targetCalories));
  const text = typed ?? String(storedCalories || (calculation?.suggestion ?? ""));
  const target = roundTo(numberOrZero(text));
  const isValid = isInBounds("targetCalories", target);
  const keptMacros = typed === null && storedCalories > 0 ? storedMacros(profile) : null;
  const macros = keptMacros ?? (isValid ? calculateMacros(target, weightKg || null) : null);

  // The server calculates the suggested target by itself, unless another one is stored.
  const isSuggested =
    target === calculation?.suggestion && (storedCalories === 0 || storedCalories === target);
  const targets = typed === null || isSuggested ? null : { targetCalories: target, ...macros };
  // Stored values are sent with their current state (`along`); only missing or outdated ones are changed.
  const isStored = (field: keyof typeof body) => String(profile[field] ?? "") === String(body[field]);
  const fields = Object.keys(body) as (keyof typeof body)[];
  const missing = Object.fromEntries(
    fields.filter((field) => !isStored(field)).map((field) => [field, body[field]]),
  );
  const save = {
    change: { ...missing, ...targets },
    along: [...fields.filter(isStored), "mealsPerDay", "snacksPerDay"] as const,
  };
  return { calculation, text, target, isValid, macros, save };
}
