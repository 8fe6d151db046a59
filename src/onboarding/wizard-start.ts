import { readOnboardingDraft } from "@/data/device/onboarding-draft";
import { DEFAULT_ANSWERS, type OnboardingAnswers } from "@/domain/onboarding/answers";
import {
  guestPages,
  isDraftComplete,
  type PageOptions,
  pageIndexForStep,
  visiblePages,
} from "@/domain/onboarding/pages";
import { ONBOARDING_STEPS, type OnboardingStep } from "@/domain/onboarding/steps";
import type { CurrentUser } from "@/domain/records";
import { isHealthStepAvailable } from "./permissions";

/** What is settled when the wizard opens, and holds until it closes. */
export interface WizardStart {
  options: PageOptions;
  /** What was answered on this device before there was an account. */
  drafted: OnboardingAnswers;
  index: number;
  /** Everything is answered already and only has to be sent. */
  imports: boolean;
  /** The account has these from an earlier time. */
  savedSteps: readonly OnboardingStep[];
}

export function wizardStart(me: CurrentUser | undefined, isGuest: boolean): WizardStart {
  const draft = readOnboardingDraft();
  const drafted = draft?.answers ?? {};
  // Who waits for a coach's approval answers as that coach's client.
  const hasCoach = Boolean(me?.hasCoach || me?.awaitingCoachApproval) || drafted.hasCoach === true;
  const options = { hasCoach, healthAvailable: isHealthStepAvailable() };
  const last = guestPages(options).length - 1;
  const place = Math.min(Math.max(Math.trunc(draft?.pageIndex ?? 0), 0), last);
  if (isGuest) return { options, drafted, index: place, imports: false, savedSteps: [] };

  // Whoever broke off has not seen the questions that follow, and their defaults would set wrong targets.
  const imports = place === last && isDraftComplete({ ...DEFAULT_ANSWERS, ...drafted }, options);
  const steps: readonly unknown[] = ONBOARDING_STEPS;
  const reached = steps.indexOf(me?.onboardingStep);
  return {
    options,
    drafted,
    index: pageIndexForStep(me?.onboardingStep, visiblePages(options)),
    imports,
    // What has just been answered here takes the place of older answers.
    savedSteps: imports ? [] : ONBOARDING_STEPS.slice(0, Math.max(0, reached)),
  };
}
