import { hasValue } from "../values";
import type { OnboardingAnswers } from "./answers";
import { type OnboardingStep, type StepOptions, stepsForUser } from "./steps";

export type OnboardingPageId =
  | "welcome"
  | "gender"
  | "age"
  | "height"
  | "weight"
  | "goal"
  | "level"
  | "storage"
  | "notifications"
  | "health"
  | "done";

export interface OnboardingPage {
  id: OnboardingPageId;
  /** The step whose answers this page asks for, or null. */
  step: OnboardingStep | null;
  required: readonly (keyof OnboardingAnswers)[];
  /** The page asks for a permission of the phone, and its own buttons lead on. */
  permission?: "notifications" | "health";
  choiceField?: "notificationsChoice" | "healthChoice";
  /** A coached client has to decide here. */
  requiredWhenCoached?: true;
}

export interface PageOptions extends StepOptions {
  healthAvailable?: boolean;
}

// biome-ignore format: a table
export const ONBOARDING_PAGES: readonly OnboardingPage[] = [
  { id: "welcome", step: null, required: [] },
  { id: "gender", step: "basics", required: ["gender"] },
  { id: "age", step: "basics", required: ["ageYears"] },
  { id: "height", step: "basics", required: ["heightCm"] },
  { id: "weight", step: "basics", required: ["weightKg"] },
  { id: "goal", step: "goal", required: ["goal"] },
  { id: "level", step: "training", required: ["level"] },
  { id: "storage", step: "storage", required: ["dataStorageMode"] },
  { id: "notifications", step: null, required: [], permission: "notifications", choiceField: "notificationsChoice", requiredWhenCoached: true },
  { id: "health", step: null, required: [], permission: "health", choiceField: "healthChoice" },
  { id: "done", step: null, required: [] },
];

/** The pages for someone who is signed in. */
export function visiblePages(options: PageOptions = {}): OnboardingPage[] {
  const steps = stepsForUser(options);
  return ONBOARDING_PAGES.filter(({ step, permission }) => {
    if (permission === "health") return Boolean(options.healthAvailable);
    return step === null || steps.includes(step);
  });
}

/** The pages before there is an account: the questions alone. */
export const guestPages = (options: PageOptions = {}): OnboardingPage[] =>
  visiblePages(options).filter(({ step }) => step !== null);

export function isPageAnswered(
  page: OnboardingPage,
  answers: OnboardingAnswers,
  { hasCoach = false }: StepOptions = {},
): boolean {
  if (hasCoach && page.requiredWhenCoached && page.choiceField && !hasValue(answers[page.choiceField]))
    return false;
  return page.required.every((field) => hasValue(answers[field]));
}

/** Whether everything that is asked before registration has its answer. */
export const isDraftComplete = (answers: OnboardingAnswers, options: PageOptions = {}): boolean =>
  guestPages(options).every((page) => isPageAnswered(page, answers, options));

/** The steps to send when a page is left: its own once it is finished, and those after it that have no page. */
export function stepsToSaveAfter(
  index: number,
  pages: readonly OnboardingPage[],
  options?: StepOptions,
): OnboardingStep[] {
  const step = pages[index]?.step;
  if (!step || pages[index + 1]?.step === step) return [];
  const steps = stepsForUser(options);
  const following = steps.slice(steps.indexOf(step) + 1);
  const asked = new Set(pages.map((page) => page.step));
  const nextAsked = following.findIndex((later) => asked.has(later));
  return [step, ...(nextAsked === -1 ? following : following.slice(0, nextAsked))];
}

/** The page at which to resume from the step that the server has stored. */
export function pageIndexForStep(step: unknown, pages: readonly OnboardingPage[]): number {
  const index = pages.findIndex((page) => page.step !== null && page.step === step);
  // Without any answer yet, it starts with the welcome page.
  return index <= 0 || pages[index - 1]?.id === "welcome" ? 0 : index;
}

/** The pages that count as steps in the progress display. */
export const progressPages = (pages: readonly OnboardingPage[]): OnboardingPage[] =>
  pages.filter(({ step, permission }) => step !== null || permission !== undefined);

/** The page at which to resume once all questions are answered. */
export function firstPageAfterQuestions(pages: readonly OnboardingPage[]): number {
  const permission = pages.findIndex((page) => page.permission !== undefined);
  return Math.max(0, permission === -1 ? pages.findIndex(({ id }) => id === "done") : permission);
}
