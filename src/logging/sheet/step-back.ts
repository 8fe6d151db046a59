import { backLogSheet, type LogSheetRoute, openFoodOf, replaceLogSheet } from "@/frame/log-sheet-routes";

export const canStepBack = (stack: readonly LogSheetRoute[]): boolean =>
  stack.length > 1 || openFoodOf(stack.at(-1)) !== null;

/** One step back: from an open food to the list, then from step to step. */
export function stepBack(stack: readonly LogSheetRoute[]): void {
  const top = stack.at(-1);
  if (top?.k === "log.search" && top.selectedFood) replaceLogSheet({ ...top, selectedFood: null });
  else backLogSheet();
}
