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
import { readOnboardingDraft } from "./draft";
import { isHealthStepAvailable } from "./permissions";

/** What is settled when the wizard opens, and holds until it closes. */
export interface WizardStart {
  options: PageOptions;
  /** What was answered on this device before there was an account. */
  drafted: OnboardingAnswers;
  /** Of these, the answers whose page was left. The others may be defaults that nobody has looked at. */
  confirmed: OnboardingAnswers;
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
  const questions = guestPages(options);
  const place = Math.min(Math.max(Math.trunc(draft?.pageIndex ?? 0), 0), questions.length - 1);
  const left: readonly string[] = questions.slice(0, place).flatMap(({ required }) => required);
  const confirmed = Object.fromEntries(Object.entries(drafted).filter(([field]) => left.includes(field)));

  if (isGuest) return { options, drafted, confirmed, index: place, imports: false, savedSteps: [] };
  const steps: readonly unknown[] = ONBOARDING_STEPS;
  const reached = steps.indexOf(me?.onboardingStep);
  return {
    options,
    drafted,
    confirmed,
    index: pageIndexForStep(me?.onboardingStep, visiblePages(options)),
    imports: draft !== null && isDraftComplete({ ...DEFAULT_ANSWERS, ...drafted }, options),
    savedSteps: ONBOARDING_STEPS.slice(0, Math.max(0, reached)),
  };
}
