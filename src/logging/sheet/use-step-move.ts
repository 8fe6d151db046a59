import { useState } from "react";
import { startedRightToLeft } from "@/platform/layout-direction";
import { openFoodOf, type StepRoute } from "./step-route";

/** How far aside a new step begins, towards the side where lines end. */
const DISTANCE = 36;

/** What makes a step another one: it begins anew and comes in with a motion. */
export const identityOf = (stack: readonly StepRoute[]): string => {
  const top = stack.at(-1);
  return [stack.length, top?.k, openFoodOf(top)?.id].join(":");
};

/** From where the shown step slides in: 0 for one that only fades in. */
export function useStepMove(stack: readonly StepRoute[]): number {
  const identity = identityOf(stack);
  const depth = stack.length;
  const hasFood = openFoodOf(stack.at(-1)) !== null;
  const [last, setLast] = useState({ identity, depth, isForward: true });
  const move =
    last.identity === identity
      ? last
      : { identity, depth, isForward: depth > last.depth || (depth === last.depth && hasFood) };
  if (move !== last) setLast(move);
  if (depth <= 1 && !hasFood) return 0;
  return move.isForward === startedRightToLeft ? -DISTANCE : DISTANCE;
}
