import { fieldsWhere } from "../fields-where";
import { positive } from "../nutrition/body-estimate";
import { GOAL_OPTIONS, normalizeActivityLevel } from "../nutrition/calculator-form";
import { normalizedNutritionValue } from "../nutrition/profile-values";
import type { NutritionProfile } from "../nutrition/records";
import { isGiven } from "../values";
import { DEFAULT_ANSWERS, GENDERS, type OnboardingAnswers } from "./answers";
import { STEP_ANSWER_FIELDS } from "./steps";

/** What an account knows of somebody who has yet to answer: staff may have made it, and written this down. */
export function answersInProfile(profile: NutritionProfile | null): OnboardingAnswers {
  const goal = normalizedNutritionValue("goal", profile?.goal);
  const level = normalizeActivityLevel(profile?.activityLevel);
  const known = {
    gender: GENDERS.find((gender) => gender === profile?.gender),
    ageYears: positive(profile?.ageYears),
    heightCm: positive(profile?.heightCm),
    weightKg: positive(profile?.weightKg),
    goal: GOAL_OPTIONS.find((option) => option === goal),
    // Staff have one more to choose from, above the highest here.
    level: level === "expert" ? "advanced" : level || undefined,
    mealsPerDay: positive(profile?.mealsPerDay),
  };
  return fieldsWhere(known, (_, value) => isGiven(value)) as OnboardingAnswers;
}

/** Whether these answers can be those of the person whose account knows that: they describe no other body. */
export const canBeFrom = (known: OnboardingAnswers, answers: OnboardingAnswers): boolean =>
  STEP_ANSWER_FIELDS.basics.every(
    (field) => known[field] === undefined || known[field] === (answers[field] ?? DEFAULT_ANSWERS[field]),
  );
