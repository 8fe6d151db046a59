import type { FoodFilters } from "@/domain/nutrition/food-filters";
import type { Food } from "@/domain/nutrition/records";
import { createValueStore } from "@/platform/value-store";

interface FoodParameters {
  /** The meal that is logged to. */
  slot?: string;
}

/** The steps of the quick-log sheet by their name, each with its parameters. */
interface StepParameters {
  menu: {
    /** The only entries to offer, by their id. */
    only?: readonly string[];
  };
  feel: object;
  water: object;
  activity: { initialQuery?: string };
  "activity.log": { activityId: string };
  "log.ai": FoodParameters & {
    mode?: "scan" | "voice";
    /** Begins with the camera, or by listening. */
    capture?: boolean;
    listen?: boolean;
  };
  "log.search": FoodParameters & {
    initialQuery?: string;
    initialFilters?: FoodFilters;
    /** Shown in place of the list. */
    selectedFood?: Food | null;
  };
  "log.recents": FoodParameters;
  "log.quick": FoodParameters;
  "log.create": FoodParameters & {
    initialName?: string;
    /** The barcode that was scanned, by which the food is found from then on. */
    barcode?: string;
  };
  library: object;
  storage: object;
}
export type LogSheetStep = keyof StepParameters;

/** One step of the quick-log sheet: `k` names it, the other fields are its parameters. */
export type LogSheetRoute<Step extends LogSheetStep = LogSheetStep> = {
  [Name in Step]: StepParameters[Name] & {
    k: Name;
    /**
     * Identifies this opening of the step, and is set when it opens. A new number remounts the step, with an animation.
     */
    opening?: number;
  };
}[Step];
export type FoodRoute = Extract<LogSheetRoute, FoodParameters>;

const stack = createValueStore<readonly LogSheetRoute[]>([]);

let openings = 0;
const withNewOpening = (route: LogSheetRoute): LogSheetRoute => ({ ...route, opening: ++openings });
/** False once the sheet was closed or another step was opened. */
export const isInFront = ({ opening }: LogSheetRoute): boolean => stack.get().at(-1)?.opening === opening;

/** The food that a search shows in place of its list. */
export const openFoodOf = (route?: LogSheetRoute): Food | null =>
  (route?.k === "log.search" && route.selectedFood) || null;

/** Opens the sheet on one step, whatever it showed before. */
export const openLogSheet = (route: LogSheetRoute): void => stack.set([withNewOpening(route)]);
export const closeLogSheet = (): void => stack.set([]);
/** For when a step is done: closes the sheet only if that step is still in front. */
export const closeLogSheetAfter = (step: LogSheetRoute): void => {
  if (isInFront(step)) closeLogSheet();
};
export const pushLogSheet = (route: LogSheetRoute): void =>
  stack.set([...stack.get(), withNewOpening(route)]);
/**
 * Updates the step in front. That counts as a new opening only if it opens or closes a food, and does nothing if the
 * step has been left. A new step replaces the one in front, or opens the sheet.
 */
export const replaceLogSheet = (step: LogSheetRoute): void => {
  const isNew = step.opening === undefined;
  if (!isNew && !isInFront(step)) return;
  const before = stack.get();
  const isSame = !isNew && openFoodOf(before.at(-1)) === openFoodOf(step);
  stack.set([...before.slice(0, -1), isSame ? step : withNewOpening(step)]);
};
export const backLogSheet = (): void => stack.set(stack.get().slice(0, -1));

/** The steps of the quick-log sheet, the shown one last, and what moves between them. */
export function useLogSheetStore() {
  const routes = stack.useValue();
  return {
    stack: routes,
    current: routes.at(-1) ?? null,
    isOpen: routes.length > 0,
    canGoBack: routes.length > 1,
    open: openLogSheet,
    push: pushLogSheet,
    replace: replaceLogSheet,
    back: backLogSheet,
    close: closeLogSheet,
  };
}
