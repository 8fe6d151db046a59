import { createValueStore } from "@/platform/value-store";

/** One step of the quick-log sheet: `k` names it, the other fields are its parameters. */
export interface LogSheetRoute {
  k: string;
  slot?: string;
  /** Makes a step another one: it begins anew and comes in with a motion. Given when the step opens. */
  opening?: number;
  [parameter: string]: unknown;
}

const stack = createValueStore<readonly LogSheetRoute[]>([]);

let openings = 0;
const begun = (route: LogSheetRoute): LogSheetRoute => ({ ...route, opening: ++openings });
/** Whoever has closed the sheet or gone on to another step has left this one. */
export const isInFront = ({ opening }: LogSheetRoute): boolean => stack.get().at(-1)?.opening === opening;

/** Opens the sheet on one step, whatever it showed before. */
export const openLogSheet = (route: LogSheetRoute): void => stack.set([begun(route)]);
export const closeLogSheet = (): void => stack.set([]);
/** For what a step has ended with: closes the sheet only if that step is still in front. */
export const closeLogSheetAfter = (step: LogSheetRoute): void => {
  if (isInFront(step)) closeLogSheet();
};
export const pushLogSheet = (route: LogSheetRoute): void => stack.set([...stack.get(), begun(route)]);
/** Changes the step in front. It stays the same one, unless a food is opened in it or left. */
export const replaceLogSheet = (step: LogSheetRoute): void => {
  if (!isInFront(step)) return;
  const before = stack.get();
  const isSame = (before.at(-1)?.selectedFood ?? null) === (step.selectedFood ?? null);
  stack.set([...before.slice(0, -1), isSame ? step : begun(step)]);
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
