import type { OnboardingAnswers } from "./answers";

/** The steps in which the answers are sent. */
export const ONBOARDING_STEPS = ["basics", "goal", "training", "food", "coach", "storage"] as const;
export type OnboardingStep = (typeof ONBOARDING_STEPS)[number];

export interface StepOptions {
  hasCoach?: boolean;
}

export const STEP_ANSWER_FIELDS = {
  basics: ["gender", "ageYears", "heightCm", "weightKg"],
  goal: ["goal"],
  training: ["level", "daysPerWeek", "minutesPerSession", "location", "equipment"],
  food: ["dietType", "allergies", "cuisines", "cookEffort", "mealsPerDay"],
  coach: ["hasCoach"],
  storage: ["dataStorageMode"],
} as const satisfies Record<OnboardingStep, readonly (keyof OnboardingAnswers)[]>;

/** A coached client can't choose the storage: the coach needs the data on the server. */
export const stepsForUser = ({ hasCoach = false }: StepOptions = {}): OnboardingStep[] =>
  ONBOARDING_STEPS.filter((step) => step !== "storage" || !hasCoach);

/** The answers that belong to a step, as they are sent. */
export function answersForStep(step: string, answers: OnboardingAnswers): Partial<OnboardingAnswers> {
  const fields = Object.entries(STEP_ANSWER_FIELDS).find(([name]) => name === step)?.[1] ?? [];
  return Object.fromEntries(
    fields.flatMap((field) => (answers[field] === undefined ? [] : [[field, answers[field]]])),
  );
}
