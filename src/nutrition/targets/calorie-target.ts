import { numberOrZero, roundTo } from "@/domain/numbers";
import { calculateMacros, calculateMacroTargets, calculateTdee } from "@/domain/nutrition/body-calculator";
import { isInBounds } from "@/domain/nutrition/body-data";
import { normalizeActivityLevel } from "@/domain/nutrition/calculator-form";
import type { NutritionProfile } from "@/domain/records";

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
  /** In the field: the typed text, else the target that holds, else the suggestion. */
  text: string;
  target: number;
  isValid: boolean;
  macros: ReturnType<typeof calculateMacros> | null;
  /** What is saved, for `useUpsertNutritionProfile`. */
  save: { change: NutritionProfile; along: readonly (keyof NutritionProfile)[] };
}

const TARGETS = ["targetCalories", "targetProteinG", "targetCarbsG", "targetFatG"] as const;

/** The grams that stand beside the target, if all of them are known. */
function macrosHeldBy({ targetProteinG, targetCarbsG, targetFatG }: NutritionProfile) {
  const held = {
    targetProteinG: numberOrZero(targetProteinG),
    targetCarbsG: numberOrZero(targetCarbsG),
    targetFatG: numberOrZero(targetFatG),
  };
  return Object.values(held).every((grams) => grams > 0) ? held : null;
}

/** A daily target as it is edited; without a typed text it is the one that holds, else the suggested one. */
export function calorieTarget(profile: NutritionProfile, typed: string | null): CalorieTarget {
  const body = bodyOf(profile);
  const { weightKg, heightCm, ageYears, gender, activityLevel, goal } = body;
  const isBodyKnown =
    isInBounds("weightKg", weightKg) && isInBounds("heightCm", heightCm) && isInBounds("ageYears", ageYears);
  const tdee = isBodyKnown ? calculateTdee(weightKg, heightCm, ageYears, gender, activityLevel) : null;
  const suggested = tdee ? calculateMacroTargets(tdee, goal, weightKg) : null;
  const calculation = tdee && suggested ? { tdee, suggestion: suggested.targetCalories } : null;

  const held = numberOrZero(profile.targetCalories);
  const text = typed ?? (calculation ? String(held || calculation.suggestion) : "");
  const target = roundTo(numberOrZero(text));
  const isValid = isInBounds("targetCalories", target);
  const isHeld = target === held;
  const macros = isValid
    ? (isHeld && macrosHeldBy(profile)) || calculateMacros(target, weightKg || null)
    : null;

  // The server goes on with the suggested target by itself, unless it holds another one. That one goes along.
  const isSuggested = target === calculation?.suggestion;
  const targets = isHeld || (isSuggested && held === 0) ? null : { targetCalories: target, ...macros };
  const kept = isHeld && !isSuggested ? TARGETS : [];
  // What the profile holds already goes along as it stands by then; only what it lacks is written by this.
  const isStored = (field: keyof typeof body) => String(profile[field] ?? "") === String(body[field]);
  const fields = Object.keys(body) as (keyof typeof body)[];
  const missing = Object.fromEntries(
    fields.filter((field) => !isStored(field)).map((field) => [field, body[field]]),
  );
  const save = {
    change: { ...missing, ...targets },
    along: [...fields.filter(isStored), "mealsPerDay", "snacksPerDay", ...kept] as const,
  };
  return { calculation, text, target, isValid, macros, save };
}
