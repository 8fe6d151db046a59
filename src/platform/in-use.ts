import { createValueStore } from "./value-store";
import { subscribeToVisibility } from "./visibility";

const holds = createValueStore(0);

/** Whether something is open or under way that a restart of the app would destroy. */
export const isInUse = (): boolean => holds.get() > 0;

/** Keeps the app from restarting by itself until the returned function is called. */
export function holdInUse(): () => void {
  holds.set(holds.get() + 1);
  let isHeld = true;
  return () => {
    if (isHeld) holds.set(holds.get() - 1);
    isHeld = false;
  };
}

const SETTLES_IN = 1000;

/**
 * The same for a way out that the app itself has opened: camera, browser, another app's dialog. It holds until a
 * moment after the return, when whoever asked has the answer.
 */
export function holdUntilReturn(): void {
  const release = holdInUse();
  const stop = subscribeToVisibility((visibility) => {
    if (visibility === "hidden") return;
    stop();
    setTimeout(release, SETTLES_IN);
  });
}
