import { useState } from "react";
import { DEFAULT_ANSWERS, type OnboardingAnswers, type OnboardingStatus } from "@/domain/onboarding/answers";
import { answersForStep, type OnboardingStep } from "@/domain/onboarding/steps";
import type { Reply } from "@/domain/replies";
import { unwrap } from "@/domain/replies";
import { useOnboardingStatus } from "@/hooks/account";
import { createValueStore } from "@/platform/value-store";
import type { WizardStart } from "./wizard-start";

/** Of a reply that may hold the earlier answers, those that are given. */
function answersIn(reply: Reply<OnboardingStatus>): OnboardingAnswers {
  const status = unwrap(reply);
  const given = Object.entries(Object(status?.answers)).filter(([, value]) => value !== null);
  return Object.fromEntries(given);
}

/**
 * The answers as the pages show them. Someone who goes on where they once stopped finds what the account knows of them,
 * and a default that they only walked past never takes its place.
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
    /** Another text after each change, also before that is drawn. */
    changedNow: () => JSON.stringify(latest.get()),
    change: (fields: Partial<OnboardingAnswers>) => latest.set({ ...latest.get(), ...fields }),
    bodyOf: (step: OnboardingStep) =>
      answersForStep(step, { ...(savedSteps.includes(step) ? saved : answers), ...latest.get(), ...settled }),
  };
}
