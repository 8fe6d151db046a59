import { filterFields } from "../filter-fields";
import { positiveOrNull } from "../nutrition/body-estimate";
import { GOAL_OPTIONS, normalizeActivityLevel } from "../nutrition/calculator-form";
import { normalizedNutritionValue } from "../nutrition/profile-values";
import type { NutritionProfile } from "../nutrition/records";
import { hasValue } from "../values";
import { DEFAULT_ANSWERS, GENDERS, type OnboardingAnswers } from "./answers";
import { STEP_ANSWER_FIELDS } from "./steps";

/** The answers that an account's profile already contains: staff may have created it and filled it in. */
export function answersInProfile(profile: NutritionProfile | null): OnboardingAnswers {
  const goal = normalizedNutritionValue("goal", profile?.goal);
  const level = normalizeActivityLevel(profile?.activityLevel);
  const known = {
    gender: GENDERS.find((gender) => gender === profile?.gender),
    ageYears: positiveOrNull(profile?.ageYears),
    heightCm: positiveOrNull(profile?.heightCm),
    weightKg: positiveOrNull(profile?.weightKg),
    goal: GOAL_OPTIONS.find((option) => option === goal),
    // Staff can also choose "expert", which is above the highest level here.
    level: level === "expert" ? "advanced" : level || undefined,
    mealsPerDay: positiveOrNull(profile?.mealsPerDay),
  };
  return filterFields(known, (_, value) => hasValue(value)) as OnboardingAnswers;
}

/** Whether the answers may belong to an account: they don't contradict the body data that it already has. */
export const couldBeSamePerson = (known: OnboardingAnswers, answers: OnboardingAnswers): boolean =>
  STEP_ANSWER_FIELDS.basics.every(
    (field) => known[field] === undefined || known[field] === (answers[field] ?? DEFAULT_ANSWERS[field]),
  );
