import { useEffect, useEffectEvent, useRef, useState } from "react";
import { clearOnboardingDraft, writeOnboardingDraft } from "@/data/device/onboarding-draft";
import type { OnboardingAnswers } from "@/domain/onboarding/answers";
import {
  firstPageAfterQuestions,
  guestPages,
  isPageAnswered,
  stepsToSaveAfter,
  visiblePages,
} from "@/domain/onboarding/pages";
import { type OnboardingStep, stepsForUser } from "@/domain/onboarding/steps";
import type { CurrentUser } from "@/domain/records";
import { useStableCallback } from "@/hooks/stable-callback";
import { useBackKey } from "@/ui/back-key";
import { feedback } from "@/ui/feedback";
import type { StepDirection } from "@/ui/sign-in/SlidingStep";
import { readWheels, stopWheels } from "./controls/WheelPicker";
import { useAnswers } from "./use-answers";
import { useStepSaving } from "./use-step-saving";
import { wizardStart } from "./wizard-start";

export interface WizardProps {
  /** Absent for a guest. */
  me?: CurrentUser;
  guest?: boolean;
  /** Called when a client leaves the last page. */
  onCompleted?: () => void;
  /** Called when a guest has answered the last question. */
  onQuestionsDone?: (answers: OnboardingAnswers) => void;
  /** Called when a guest goes back from the first question. */
  onExit?: () => void;
}

export interface KnownWizardProps extends WizardProps {
  /** What the account knew before. */
  known: OnboardingAnswers;
}

/** Leads through the pages, keeps a guest's answers on the device and sends a client's to the server. */
export function useWizard({
  me,
  guest = false,
  known,
  onCompleted,
  onQuestionsDone,
  onExit,
}: KnownWizardProps) {
  const [start] = useState(() => wizardStart(me, guest, known));
  const { options } = start;
  const [index, setIndex] = useState(start.index);
  const [direction, setDirection] = useState<StepDirection>("forward");
  const [error, setError] = useState("");
  const [isImporting, setIsImporting] = useState(start.imports);
  const { answers, changedNow, change, bodyOf } = useAnswers(start);
  const { isSaving, save, checkStorage } = useStepSaving(bodyOf);
  const saveNow = useStableCallback(save);

  const pages = guest ? guestPages(options) : visiblePages(options);
  const isLast = index >= pages.length - 1;
  const isBusy = isSaving || isImporting;
  const canGoBack = index > 0 || (guest && onExit !== undefined);

  useEffect(() => {
    if (guest) writeOnboardingDraft({ answers, pageIndex: index });
  }, [guest, answers, index]);

  const importDraft = useEffectEvent(async () => {
    const failure = await save(stepsForUser(options));
    if (!failure) clearOnboardingDraft();
    setError(failure);
    setIndex(failure ? 1 : firstPageAfterQuestions(pages));
    setIsImporting(false);
  });
  const hasImported = useRef(false);
  useEffect(() => {
    if (!start.imports || hasImported.current) return;
    hasImported.current = true;
    void importDraft();
  }, [start]);

  /** Stops wheels that are still moving, and sends again what has changed during the request. */
  const saveShown = async (steps: readonly OnboardingStep[]) => {
    let sent: string;
    let failure: string;
    stopWheels();
    do {
      sent = changedNow();
      failure = await saveNow(steps);
      if (!failure) readWheels();
    } while (!failure && sent !== changedNow());
    return failure;
  };

  const goNext = async () => {
    setDirection("forward");
    setError("");
    feedback("advance");
    if (isLast && !guest) return onCompleted?.();
    let failure = "";
    if (!guest) failure = await saveShown(stepsToSaveAfter(index, pages, options));
    else if (page?.id === "storage") failure = await checkStorage(answers);
    if (failure) return setError(failure);
    if (isLast) return onQuestionsDone?.(answers);
    // The account has all answers now. An unfinished draft on this device must not appear for the next guest.
    if (!guest && index + 1 === firstPageAfterQuestions(pages)) clearOnboardingDraft();
    setIndex(index + 1);
  };

  const goBack = () => {
    setDirection("back");
    setError("");
    if (index > 0) setIndex(index - 1);
    else if (guest) onExit?.();
  };

  useBackKey(true, () => {
    if (isBusy) return true;
    // There is nothing before a client's first page, but closing the app there would look like a crash.
    if (!canGoBack) return !guest;
    goBack();
    return true;
  });

  const page = pages[Math.min(index, pages.length - 1)];
  return {
    page,
    pages,
    index,
    direction,
    error,
    answers,
    change,
    isImporting,
    isBusy,
    isLast,
    canGoBack,
    hasCoach: Boolean(options.hasCoach),
    isAnswered: page !== undefined && isPageAnswered(page, answers, options),
    goNext,
    goBack,
  };
}
