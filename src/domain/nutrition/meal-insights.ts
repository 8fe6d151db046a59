import { numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import { multiplyMacros } from "./food-amounts";
import type { MacroFields } from "./records";

export const MEAL_INSIGHT_LIMITS = {
  /** Relative to the day's target: a smaller excess isn't mentioned. */
  calorieOverRatio: 1.1,
  /** Shares of the calories that a meal's macros hold. */
  lowProteinShare: 0.15,
  highCarbShare: 0.55,
  minimumMealCalories: 150,
  sodiumMilligrams: 2300,
} as const;

interface MealFacts {
  meal: MacroFields & { sodium?: unknown };
  eatenBefore: MacroFields & { sodium?: unknown };
  targets: MacroFields;
}

export interface MealInsight {
  ruleId: string;
  /** Below "mobile.". */
  messageKey: `mealInsights.${"caloriesOver" | "proteinOnTrack" | "highSodiumHydrate" | "lowProteinHighCarb"}`;
  params: Readonly<Record<string, number>>;
}

type Rule = (facts: MealFacts) => MealInsight | null;

/** Only for the meal that exceeds the limit, not for later ones. */
const caloriesOver: Rule = ({ meal, eatenBefore, targets }) => {
  const target = numberOrZero(targets.calories);
  const line = target * MEAL_INSIGHT_LIMITS.calorieOverRatio;
  const before = numberOrZero(eatenBefore.calories);
  const after = before + numberOrZero(meal.calories);
  if (target <= 0 || before > line || after <= line) return null;
  return {
    ruleId: "calories_over",
    messageKey: "mealInsights.caloriesOver",
    params: { calories: roundTo(after - target) },
  };
};

const proteinOnTrack: Rule = ({ meal, eatenBefore, targets }) => {
  const target = numberOrZero(targets.protein);
  const before = numberOrZero(eatenBefore.protein);
  if (target <= 0 || before >= target || before + numberOrZero(meal.protein) < target) return null;
  return { ruleId: "protein_on_track", messageKey: "mealInsights.proteinOnTrack", params: {} };
};

const highSodium: Rule = ({ meal, eatenBefore }) => {
  const sodium = (meal.sodium ?? null) === null ? null : numberBlankAsZero(meal.sodium);
  const before = numberOrZero(eatenBefore.sodium);
  const line = MEAL_INSIGHT_LIMITS.sodiumMilligrams;
  if (sodium === null || before >= line || before + sodium < line) return null;
  return { ruleId: "high_sodium_hydrate", messageKey: "mealInsights.highSodiumHydrate", params: {} };
};

const lowProteinHighCarb: Rule = ({ meal, eatenBefore, targets }) => {
  const { protein, carbs, fat } = multiplyMacros(meal, 1);
  const energy = protein * 4 + carbs * 4 + fat * 9;
  if (energy < MEAL_INSIGHT_LIMITS.minimumMealCalories) return null;
  if ((protein * 4) / energy >= MEAL_INSIGHT_LIMITS.lowProteinShare) return null;
  if ((carbs * 4) / energy <= MEAL_INSIGHT_LIMITS.highCarbShare) return null;
  const target = numberOrZero(targets.protein);
  const left = target - numberOrZero(eatenBefore.protein) - protein;
  if (target <= 0 || left <= 0) return null;
  return {
    ruleId: "low_protein_high_carb",
    messageKey: "mealInsights.lowProteinHighCarb",
    params: { grams: roundTo(left) },
  };
};

const RULES = [caloriesOver, proteinOnTrack, highSodium, lowProteinHighCarb];

/** The first insight that applies to a logged meal, if any. */
export function mealInsightFor(facts: MealFacts): MealInsight | null {
  for (const rule of RULES) {
    const insight = rule(facts);
    if (insight) return insight;
  }
  return null;
}
