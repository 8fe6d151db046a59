import { numberOrZero, roundTo } from "@/domain/numbers";
import { calculateMacros, calculateMacroTargets, calculateTdee } from "@/domain/nutrition/body-calculator";
import { isInBounds } from "@/domain/nutrition/body-data";
import { normalizeActivityLevel } from "@/domain/nutrition/calculator-form";
import type { NutritionProfile } from "@/domain/nutrition/records";

/** The body that a target is worked out from, as it will be saved with it. */
const bodyOf = (profile: NutritionProfile) => ({
  weightKg: numberOrZero(profile.weightKg),
  heightCm: numberOrZero(profile.heightCm),
  ageYears: numberOrZero(profile.ageYears),
  gender: profile.gender || "male",
  activityLevel: normalizeActivityLevel(profile.activityLevel) || "intermediate",
  goal: profile.goal || "maintenance",
});

export interface CalorieTarget {
  /** What the body needs in a day, and what its goal makes of that; null while the body isn't known. */
  calculation: { tdee: number; suggestion: number } | null;
  /** In the field: the typed text, else the suggestion. */
  text: string;
  target: number;
  isValid: boolean;
  macros: ReturnType<typeof calculateMacros> | null;
  /** What is saved, for `useUpsertNutritionProfile`. */
  save: { change: NutritionProfile; along: readonly (keyof NutritionProfile)[] };
}

/** A daily target as it is edited; without a typed text it is the suggested one. */
export function calorieTarget(profile: NutritionProfile, typed: string | null): CalorieTarget {
  const body = bodyOf(profile);
  const { weightKg, heightCm, ageYears, gender, activityLevel, goal } = body;
  const isBodyKnown =
    isInBounds("weightKg", weightKg) && isInBounds("heightCm", heightCm) && isInBounds("ageYears", ageYears);
  const tdee = isBodyKnown ? calculateTdee(weightKg, heightCm, ageYears, gender, activityLevel) : null;
  const suggested = tdee ? calculateMacroTargets(tdee, goal, weightKg) : null;
  const calculation = tdee && suggested ? { tdee, suggestion: suggested.targetCalories } : null;

  const text = typed ?? (calculation ? String(calculation.suggestion) : "");
  const target = roundTo(numberOrZero(text));
  const isValid = isInBounds("targetCalories", target);
  const macros = isValid ? calculateMacros(target, weightKg || null) : null;

  // The server goes on with the suggested target by itself, unless it holds another one.
  const held = numberOrZero(profile.targetCalories);
  const isSuggested = target === calculation?.suggestion;
  const targets =
    isSuggested && (held === 0 || held === target) ? null : { targetCalories: target, ...macros };
  // What the profile holds already goes along as it stands by then; only what it lacks is written by this.
  const isHeld = (field: keyof typeof body) => String(profile[field] ?? "") === String(body[field]);
  const fields = Object.keys(body) as (keyof typeof body)[];
  const missing = Object.fromEntries(
    fields.filter((field) => !isHeld(field)).map((field) => [field, body[field]]),
  );
  const save = {
    change: { ...missing, ...targets },
    along: [...fields.filter(isHeld), "mealsPerDay", "snacksPerDay"] as const,
  };
  return { calculation, text, target, isValid, macros, save };
}
