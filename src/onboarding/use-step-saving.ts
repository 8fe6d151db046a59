import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { requireFiles } from "@/data/device/records";
import { LOCAL_MODE } from "@/data/device/storage-mode";
import { REQUEST_TIMEOUT_MS } from "@/data/server/api";
import { withTimeout } from "@/data/server/exchange";
import type { OnboardingAnswers } from "@/domain/onboarding/answers";
import type { OnboardingStep } from "@/domain/onboarding/steps";
import { useSaveOnboardingSteps } from "@/hooks/account";
import { useI18n } from "@/i18n/provider";

/** Both functions return an empty text or the error message. */
export function useStepSaving(bodyOf: (step: OnboardingStep) => Partial<OnboardingAnswers>) {
  const { t } = useI18n();
  const { mutateAsync: send } = useSaveOnboardingSteps();
  const [isSaving, setIsSaving] = useState(false);

  const failureOf = async (job: Promise<unknown>): Promise<string> => {
    setIsSaving(true);
    const failure = await job.then(
      () => "",
      (error: unknown) => failureText(error, t("app.onboarding.saveFailed")),
    );
    setIsSaving(false);
    return failure;
  };

  /**
   * Checks a guest's choice while it can be changed: it's only saved after the registration. With a timeout, since a
   * database whose script can't be loaded never opens.
   */
  const checkStorage = async ({ dataStorageMode }: OnboardingAnswers): Promise<string> =>
    dataStorageMode === LOCAL_MODE ? failureOf(withTimeout(REQUEST_TIMEOUT_MS, requireFiles())) : "";

  /** Saves steps one after another. */
  const save = async (steps: readonly OnboardingStep[]): Promise<string> => {
    const answered = steps.map((step) => ({ step, answers: bodyOf(step) }));
    // The others were saved earlier and haven't changed.
    const changed = answered.filter(({ answers }) => Object.keys(answers).length > 0);
    if (changed.length === 0) return "";
    return failureOf(send(changed));
  };
  return { isSaving, save, checkStorage };
}
