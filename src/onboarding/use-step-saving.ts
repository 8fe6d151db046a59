import { useState } from "react";
import type { OnboardingAnswers } from "@/domain/onboarding/answers";
import type { OnboardingStep } from "@/domain/onboarding/steps";
import { unwrap } from "@/domain/replies";
import { useSaveOnboardingStep } from "@/hooks/account";
import { failureText } from "@/hooks/failure-text";
import { useI18n } from "@/i18n/provider";

/** Sends steps one after another. The answer is an empty text or what went wrong. */
export function useStepSaving(bodyOf: (step: OnboardingStep) => Partial<OnboardingAnswers>) {
  const { t } = useI18n();
  const { mutateAsync } = useSaveOnboardingStep();
  const [isSaving, setIsSaving] = useState(false);

  const send = async (steps: readonly OnboardingStep[]) => {
    for (const step of steps) {
      const answers = bodyOf(step);
      // The account has it from an earlier time, and nothing of it has changed.
      if (Object.keys(answers).length === 0) continue;
      const reply = await mutateAsync({ step, answers });
      if (unwrap(reply)?.onboardingCompleted === true) return;
    }
  };

  const save = async (steps: readonly OnboardingStep[]): Promise<string> => {
    if (steps.length === 0) return "";
    setIsSaving(true);
    const failure = await send(steps).then(
      () => "",
      (error: unknown) => failureText(error, t("app.onboarding.saveFailed")),
    );
    setIsSaving(false);
    return failure;
  };
  return { isSaving, save };
}
