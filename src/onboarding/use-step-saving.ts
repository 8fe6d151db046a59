import { useState } from "react";
import type { OnboardingAnswers } from "@/domain/onboarding/answers";
import type { OnboardingStep } from "@/domain/onboarding/steps";
import { useSaveOnboardingSteps } from "@/hooks/account";
import { failureText } from "@/hooks/failure-text";
import { useI18n } from "@/i18n/provider";

/** Saves steps one after another. Returns an empty text or the error message. */
export function useStepSaving(bodyOf: (step: OnboardingStep) => Partial<OnboardingAnswers>) {
  const { t } = useI18n();
  const { mutateAsync: send } = useSaveOnboardingSteps();
  const [isSaving, setIsSaving] = useState(false);

  const save = async (steps: readonly OnboardingStep[]): Promise<string> => {
    const answered = steps.map((step) => ({ step, answers: bodyOf(step) }));
    // The others were saved earlier and haven't changed.
    const changed = answered.filter(({ answers }) => Object.keys(answers).length > 0);
    if (changed.length === 0) return "";
    setIsSaving(true);
    const failure = await send(changed).then(
      () => "",
      (error: unknown) => failureText(error, t("app.onboarding.saveFailed")),
    );
    setIsSaving(false);
    return failure;
  };
  return { isSaving, save };
}
