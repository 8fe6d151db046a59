import { useSyncExternalStore } from "react";

const toNothing = () => () => undefined;

/**
 * What a function reads from the device, read anew whenever the screen is drawn. Nothing announces a change. The
 * value must be a plain one: a new object each time would draw the screen without end.
 */
export const useBrowserValue = <Value extends string | number | boolean | null>(
  read: () => Value,
  fallback: Value,
): Value => useSyncExternalStore(toNothing, read, () => fallback);

// Nothing uses this yet.
/** Whether there is a device to read from. */
export const useIsClient = (): boolean => useBrowserValue(() => true, false);
