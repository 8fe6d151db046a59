import { readOnboardingDraft } from "@/data/device/onboarding-draft";
import { filterFields } from "@/domain/filter-fields";
import { DEFAULT_ANSWERS, type OnboardingAnswers } from "@/domain/onboarding/answers";
import { couldBeSamePerson } from "@/domain/onboarding/known-answers";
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

/** Determined when the wizard opens, and constant until it closes. */
export interface WizardStart {
  options: PageOptions;
  /** What the account knew of this person before they answered anything. */
  known: OnboardingAnswers;
  /** What was answered on this device before there was an account. */
  drafted: OnboardingAnswers;
  index: number;
  /** Everything is answered already and only has to be sent. */
  imports: boolean;
  /** The steps that were saved earlier. */
  savedSteps: readonly OnboardingStep[];
}

export function wizardStart(
  me: CurrentUser | undefined,
  isGuest: boolean,
  known: OnboardingAnswers,
): WizardStart {
  const found = readOnboardingDraft();
  // Others use this device, too: a draft that contradicts the account's values is somebody else's.
  const draft = found && couldBeSamePerson(known, found.answers) ? found : null;
  const drafted = draft?.answers ?? {};
  // While a coach's approval is pending, the client gets the questions for coached clients.
  const hasCoach = Boolean(me?.hasCoach || me?.awaitingCoachApproval) || drafted.hasCoach === true;
  const options = { hasCoach, healthAvailable: isHealthStepAvailable() };
  const last = guestPages(options).length - 1;
  const place = Math.min(Math.max(Math.trunc(draft?.pageIndex ?? 0), 0), last);
  if (isGuest) return { options, known, drafted, index: place, imports: false, savedSteps: [] };

  // An unfinished draft isn't imported: the client hasn't seen the remaining questions, whose defaults would set wrong
  // targets.
  const imports = place === last && isDraftComplete({ ...DEFAULT_ANSWERS, ...drafted }, options);
  const steps: readonly unknown[] = ONBOARDING_STEPS;
  const reached = steps.indexOf(me?.onboardingStep);
  return {
    options,
    known,
    // If the questions are asked again, without the draft's defaults: these would replace values that the account
    // knows.
    drafted: imports
      ? drafted
      : filterFields(drafted, (field, value) => value !== DEFAULT_ANSWERS[field as keyof OnboardingAnswers]),
    index: pageIndexForStep(me?.onboardingStep, visiblePages(options)),
    imports,
    // Answers that were just given here replace older ones.
    savedSteps: imports ? [] : ONBOARDING_STEPS.slice(0, Math.max(0, reached)),
  };
}
