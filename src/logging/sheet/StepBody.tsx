import type { LogSheetRoute, LogSheetStep } from "@/frame/log-sheet-routes";
import type { MenuTargets } from "./MenuStep";
import { STEPS, type StepContext } from "./steps";

/** The shell's props for the sheet: the client's permissions, and the targets outside the sheet. */
export interface LogSheetProps extends MenuTargets {
  hasCoach?: boolean;
  canLogFood?: boolean;
  canUseAiFoodLog?: boolean;
}

const bodyOf = <Step extends LogSheetStep>(route: LogSheetRoute<Step>, context: StepContext) =>
  STEPS[route.k].body(route, context);

export function StepBody({
  stack,
  hasCoach = false,
  canLogFood = true,
  canUseAiFoodLog = true,
  ...ways
}: LogSheetProps & { stack: readonly LogSheetRoute[] }) {
  const route = stack.at(-1);
  return route ? bodyOf(route, { hasCoach, canLogFood, canUseAiFoodLog, ...ways }) : null;
}
