import { useState } from "react";
import { DEFAULT_ANSWERS, type OnboardingAnswers, type OnboardingStatus } from "@/domain/onboarding/answers";
import { answersForStep, type OnboardingStep } from "@/domain/onboarding/steps";
import type { Reply } from "@/domain/replies";
import { unwrap } from "@/domain/replies";
import { useOnboardingStatus } from "@/hooks/account";
import { createValueStore } from "@/platform/value-store";
import type { WizardStart } from "./wizard-start";

/** The answers given in a response, if it has any. */
function answersIn(reply: Reply<OnboardingStatus>): OnboardingAnswers {
  const status = unwrap(reply);
  const given = Object.entries(Object(status?.answers)).filter(([, value]) => value !== null);
  return Object.fromEntries(given);
}

/**
 * The answers as the pages show them. If the client resumes the questions, the account's answers are shown, and a
 * default that was only passed never replaces them.
 */
export function useAnswers({ options, known, drafted, savedSteps }: WizardStart) {
  const [latest] = useState(() => createValueStore<OnboardingAnswers>({}));
  const changed = latest.useValue();
  const { data } = useOnboardingStatus({ enabled: savedSteps.length > 0 });
  const settled = options.hasCoach ? { hasCoach: true } : {};
  const saved = savedSteps.length > 0 ? answersIn(data) : {};
  const answers: OnboardingAnswers = {
    ...DEFAULT_ANSWERS,
    ...known,
    ...drafted,
    ...saved,
    ...changed,
    ...settled,
  };

  return {
    answers,
    /** A text that differs after each change, even before the next render. */
    changedNow: () => JSON.stringify(latest.get()),
    change: (fields: Partial<OnboardingAnswers>) => latest.set({ ...latest.get(), ...fields }),
    bodyOf: (step: OnboardingStep) =>
      answersForStep(step, { ...(savedSteps.includes(step) ? saved : answers), ...latest.get(), ...settled }),
  };
}
