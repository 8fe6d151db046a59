import { createValueStore } from "@/platform/value-store";

/** One step of the quick-log sheet: `k` names it, the other fields are its parameters. */
export interface LogSheetRoute {
  k: string;
  slot?: string;
  [parameter: string]: unknown;
}

const stack = createValueStore<readonly LogSheetRoute[]>([]);

/** Opens the sheet on one step, whatever it showed before. */
export const openLogSheet = (route: LogSheetRoute): void => stack.set([route]);
export const closeLogSheet = (): void => stack.set([]);
/** For what ends late: closes the sheet only if it still shows these steps. */
export const closeLogSheetOf = (shown: readonly LogSheetRoute[]): void => {
  if (stack.get() === shown) closeLogSheet();
};
export const pushLogSheet = (route: LogSheetRoute): void => stack.set([...stack.get(), route]);
export const replaceLogSheet = (route: LogSheetRoute): void =>
  stack.set([...stack.get().slice(0, -1), route]);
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
