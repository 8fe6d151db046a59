import { useState } from "react";
import { type LogSheetRoute, openFoodOf } from "@/frame/log-sheet-routes";
import { isRtlLayout } from "@/platform/text/layout-direction";

/** The offset at which a new step starts, towards the end side. */
const DISTANCE = 36;

/** The offset from which the current step slides in; 0 if it only fades in. */
export function useSlideDistance(stack: readonly LogSheetRoute[]): number {
  const opening = stack.at(-1)?.opening;
  const depth = stack.length;
  const hasFood = openFoodOf(stack.at(-1)) !== null;
  const [last, setLast] = useState({ opening, depth, isForward: true });
  const move =
    last.opening === opening
      ? last
      : { opening, depth, isForward: depth > last.depth || (depth === last.depth && hasFood) };
  if (move !== last) setLast(move);
  if (depth <= 1 && !hasFood) return 0;
  return move.isForward === isRtlLayout ? -DISTANCE : DISTANCE;
}
