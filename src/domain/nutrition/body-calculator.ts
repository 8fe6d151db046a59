import { clamp, enteredNumber, numberOrZero, roundTo } from "../numbers";

type Maybe<T> = T | null | undefined;

/** Body-mass index with one decimal. */
export function calculateBmi(weightKg: Maybe<number>, heightCm: Maybe<number>): number | null {
  if (!weightKg || !heightCm) return null;
  return roundTo(weightKg / (heightCm / 100) ** 2, 1);
}

export type BmiCategory = "underweight" | "normal" | "overweight" | "obese";

export function bmiCategory(bmi: unknown): BmiCategory | null {
  const index = enteredNumber(bmi) ?? 0;
  if (index <= 0) return null;
  if (index < 18.5) return "underweight";
  if (index < 25) return "normal";
  return index < 30 ? "overweight" : "obese";
}

/** Body fat by the Deurenberg formula; only its men's constant differs. */
export function estimateBodyFatPercent(
  bmi: Maybe<number>,
  ageYears: Maybe<number>,
  gender: Maybe<string>,
): number | null {
  if (!bmi || !ageYears) return null;
  return roundTo(Math.max(0, 1.2 * bmi + 0.23 * ageYears - (gender === "male" ? 10.8 : 0) - 5.4), 1);
}

const ACTIVITY_FACTORS = new Map([
  ["beginner", 1.2],
  ["intermediate", 1.375],
  ["advanced", 1.55],
  ["expert", 1.725],
]);

// "other" takes the mean of the two.
const basalConstant = (gender: Maybe<string>) => {
  if (gender === "female") return -161;
  return gender === "other" ? -78 : 5;
};

/** The day's energy need: the basal rate by Mifflin-St Jeor times a factor for activity. */
export function calculateTdee(
  weightKg: Maybe<number>,
  heightCm: Maybe<number>,
  ageYears: Maybe<number>,
  gender: Maybe<string>,
  activityLevel: Maybe<string>,
): number | null {
  if (!weightKg || !heightCm || !ageYears) return null;
  const basal = 10 * weightKg + 6.25 * heightCm - 5 * ageYears + basalConstant(gender);
  return roundTo(basal * (ACTIVITY_FACTORS.get(activityLevel ?? "") ?? 1.2));
}

export interface MacroTargets {
  targetProteinG: number | null;
  targetCarbsG: number | null;
  targetFatG: number | null;
}

/** Grams for a calorie target: protein by weight where it is known, a quarter fat, the rest carbohydrate. */
export function calculateMacros(calories: Maybe<number>, weightKg?: Maybe<number>): MacroTargets {
  if (!calories) return { targetProteinG: null, targetCarbsG: null, targetFatG: null };
  const targetProteinG = roundTo(weightKg ? weightKg * 2 : (calories * 0.3) / 4);
  const targetFatG = roundTo((calories * 0.25) / 9);
  const left = Math.max(0, calories - targetProteinG * 4 - targetFatG * 9);
  return { targetProteinG, targetCarbsG: roundTo(left / 4), targetFatG };
}

function goalAdjustment(tdee: number, goal: Maybe<string>): number {
  if (goal === "weightLoss") return -clamp(roundTo(tdee * 0.2), 350, 750);
  return goal === "muscleGain" ? 300 : 0;
}

/** Targets for an energy need and a goal. */
export function calculateMacroTargets(tdee: number, goal: Maybe<string>, weightKg?: Maybe<number>) {
  const targetCalories = Math.max(0, roundTo(numberOrZero(tdee) + goalAdjustment(tdee, goal)));
  return { targetCalories, ...calculateMacros(targetCalories, weightKg) };
}
