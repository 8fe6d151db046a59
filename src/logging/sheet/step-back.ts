import { backLogSheet, closeLogSheet, replaceLogSheet } from "@/frame/log-sheet-routes";
import { openFoodOf, type StepRoute } from "./step-route";

export const canStepBack = (stack: readonly StepRoute[]): boolean =>
  stack.length > 1 || openFoodOf(stack.at(-1)) !== null;

/** One step back: from an open food to the list, then from step to step, and from the first one out. */
export function stepBack(stack: readonly StepRoute[]): void {
  const top = stack.at(-1);
  if (top && openFoodOf(top)) replaceLogSheet({ ...top, selectedFood: null });
  else if (stack.length > 1) backLogSheet();
  else closeLogSheet();
}
