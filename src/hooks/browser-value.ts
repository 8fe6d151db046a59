import { useSyncExternalStore } from "react";

const toNothing = () => () => undefined;

/**
 * Reads a value from the device at each render; nothing announces its changes. It has to be a primitive: a new object
 * each time would cause an endless render loop.
 */
export const useBrowserValue = <Value extends string | number | boolean | null>(
  read: () => Value,
  fallback: Value,
): Value => useSyncExternalStore(toNothing, read, () => fallback);

// Ready for use: no screen needs it yet.
/** Whether there is a device to read from. */
export const useIsClient = (): boolean => useBrowserValue(() => true, false);
