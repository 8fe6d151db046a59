import { readOnboardingDraft } from "@/data/device/onboarding-draft";
import { fieldsWhere } from "@/domain/fields-where";
import { DEFAULT_ANSWERS, type OnboardingAnswers } from "@/domain/onboarding/answers";
import { canBeFrom } from "@/domain/onboarding/known-answers";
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
  /** What the account knew of this person before they answered anything. */
  known: OnboardingAnswers;
  /** What was answered on this device before there was an account. */
  drafted: OnboardingAnswers;
  index: number;
  /** Everything is answered already and only has to be sent. */
  imports: boolean;
  /** The account has these from an earlier time. */
  savedSteps: readonly OnboardingStep[];
}

export function wizardStart(
  me: CurrentUser | undefined,
  isGuest: boolean,
  known: OnboardingAnswers,
): WizardStart {
  const found = readOnboardingDraft();
  // Others use this device, too: what was answered about another body is somebody else's.
  const draft = found && canBeFrom(known, found.answers) ? found : null;
  const drafted = draft?.answers ?? {};
  // Who waits for a coach's approval answers as that coach's client.
  const hasCoach = Boolean(me?.hasCoach || me?.awaitingCoachApproval) || drafted.hasCoach === true;
  const options = { hasCoach, healthAvailable: isHealthStepAvailable() };
  const last = guestPages(options).length - 1;
  const place = Math.min(Math.max(Math.trunc(draft?.pageIndex ?? 0), 0), last);
  if (isGuest) return { options, known, drafted, index: place, imports: false, savedSteps: [] };

  // Whoever broke off has not seen the questions that follow, and their defaults would set wrong targets.
  const imports = place === last && isDraftComplete({ ...DEFAULT_ANSWERS, ...drafted }, options);
  const steps: readonly unknown[] = ONBOARDING_STEPS;
  const reached = steps.indexOf(me?.onboardingStep);
  return {
    options,
    known,
    // What is asked again begins with the defaults of a draft only where nobody knows better.
    drafted: imports
      ? drafted
      : fieldsWhere(drafted, (field, value) => value !== DEFAULT_ANSWERS[field as keyof OnboardingAnswers]),
    index: pageIndexForStep(me?.onboardingStep, visiblePages(options)),
    imports,
    // What has just been answered here takes the place of older answers.
    savedSteps: imports ? [] : ONBOARDING_STEPS.slice(0, Math.max(0, reached)),
  };
}
