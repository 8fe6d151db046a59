import type { OnboardingAnswers } from "@/domain/onboarding/answers";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

/** A guest's answers, before there is an account. A device has only one draft, whoever uses it. */
export interface OnboardingDraft {
  answers: OnboardingAnswers;
  /** The page of the guest's questions that is open. */
  pageIndex: number;
}

const KEY = "korvane-onboarding-draft";

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

export function readOnboardingDraft(): OnboardingDraft | null {
  const text = readDeviceItem(KEY);
  if (text === null) return null;
  try {
    const draft: unknown = JSON.parse(text);
    if (!isRecord(draft) || !isRecord(draft.answers)) return null;
    return { answers: draft.answers, pageIndex: Number(draft.pageIndex) || 0 };
  } catch {
    return null;
  }
}

export function writeOnboardingDraft(draft: OnboardingDraft): void {
  writeDeviceItem(KEY, JSON.stringify(draft));
}

export function clearOnboardingDraft(): void {
  writeDeviceItem(KEY, null);
}
