import { enteredNumber, numberOrZero, roundTo } from "@/domain/numbers";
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

/** The macros that the profile holds: they may be one's own, whatever its calories would give. */
function heldMacros({ targetProteinG, targetCarbsG, targetFatG }: NutritionProfile) {
  const [protein, carbs, fat] = [targetProteinG, targetCarbsG, targetFatG].map(enteredNumber);
  if (protein == null || carbs == null || fat == null) return null;
  return { targetProteinG: roundTo(protein), targetCarbsG: roundTo(carbs), targetFatG: roundTo(fat) };
}

export interface CalorieTarget {
  /** What the body needs in a day, and what its goal makes of that; null while the body isn't known. */
  calculation: { tdee: number; suggestion: number } | null;
  /** In the field: the typed text, else the target that the profile holds, else the suggestion. */
  text: string;
  target: number;
  isValid: boolean;
  macros: ReturnType<typeof calculateMacros> | null;
  /** What is saved, for `useUpsertNutritionProfile`. */
  save: { change: NutritionProfile; along: readonly (keyof NutritionProfile)[] };
}

/** A daily target as it is edited. Without a typed text it stays as it is, and goes on following the body if it does. */
export function calorieTarget(profile: NutritionProfile, typed: string | null): CalorieTarget {
  const body = bodyOf(profile);
  const { weightKg, heightCm, ageYears, gender, activityLevel, goal } = body;
  const isBodyKnown =
    isInBounds("weightKg", weightKg) && isInBounds("heightCm", heightCm) && isInBounds("ageYears", ageYears);
  const tdee = isBodyKnown ? calculateTdee(weightKg, heightCm, ageYears, gender, activityLevel) : null;
  const suggested = tdee ? calculateMacroTargets(tdee, goal, weightKg) : null;
  const calculation = tdee && suggested ? { tdee, suggestion: suggested.targetCalories } : null;

  const held = roundTo(numberOrZero(profile.targetCalories));
  const text = typed ?? String(held || (calculation?.suggestion ?? ""));
  const target = roundTo(numberOrZero(text));
  const isValid = isInBounds("targetCalories", target);
  const heldWithIt = typed === null && held > 0 ? heldMacros(profile) : null;
  const macros = heldWithIt ?? (isValid ? calculateMacros(target, weightKg || null) : null);

  // The server goes on with the suggested target by itself, unless it holds another one.
  const isSuggested = target === calculation?.suggestion && (held === 0 || held === target);
  const targets = typed === null || isSuggested ? null : { targetCalories: target, ...macros };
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
