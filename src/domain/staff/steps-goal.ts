import { parseTyped, withoutGrouping } from "../numbers";

export const MOST_STEPS = 100_000;

export const STEPS_GOAL_PRESETS = [6000, 8000, 10_000, 12_000] as const;

/** A typed daily goal: null if the text is empty, undefined if it is invalid. */
export function typedStepsGoal(text: string): number | null | undefined {
  const typed = text.trim();
  if (typed === "") return null;
  const steps = parseTyped(withoutGrouping(typed), 0);
  return steps !== null && steps >= 1 && steps <= MOST_STEPS ? steps : undefined;
}
