import { lookUp } from "../look-up";
import { GOAL_OPTIONS, normalizeActivityLevel } from "./calculator-form";
import type { NutritionProfile } from "./records";

/** Values of older profiles, and the current goal for each. */
export const LEGACY_GOAL_ALIASES: Readonly<Record<string, string>> = {
  maintain: "maintenance",
  lose: "weightLoss",
  loseWeight: "weightLoss",
  fatLoss: "weightLoss",
  gain: "muscleGain",
  buildMuscle: "muscleGain",
};

const isGoal = (value: unknown): boolean => (GOAL_OPTIONS as readonly unknown[]).includes(value);

/** A stored value of the profile in its current form; null for an empty one. */
export function normalizedNutritionValue(key: keyof NutritionProfile, value: unknown): unknown {
  if (key === "activityLevel") return normalizeActivityLevel(value) || null;
  if (key === "goal")
    return isGoal(value) ? value : (lookUp(LEGACY_GOAL_ALIASES, String(value)) ?? (value || null));
  return value ?? null;
}

/** Fields to send with a new weight: otherwise the server would calculate the targets from the weight alone. */
export const ALONG_WITH_WEIGHT = [
  "heightCm",
  "ageYears",
  "gender",
  "activityLevel",
  "goal",
  "mealsPerDay",
  "snacksPerDay",
] as const satisfies readonly (keyof NutritionProfile)[];
