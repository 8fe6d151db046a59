import { parseTyped } from "../numbers";

export const MOST_STEPS = 100_000;

export const STEPS_GOAL_PRESETS = [6000, 8000, 10_000, 12_000] as const;

/** What a field makes of "12,000" and "12.000": it turns every separator into a point. */
const GROUPED = /^[1-9]\d{0,2}(\.\d{3})+$/;

/** A typed goal for a day: null for none, undefined for what is none. */
export function typedStepsGoal(text: string): number | null | undefined {
  const typed = text.trim();
  if (typed === "") return null;
  const steps = parseTyped(GROUPED.test(typed) ? typed.replaceAll(".", "") : typed, 0);
  return steps !== null && steps >= 1 && steps <= MOST_STEPS ? steps : undefined;
}
