import { createValueStore } from "../value-store";
import { subscribeToVisibility } from "./visibility";

const holds = createValueStore(0);

/** Whether something is open or in progress that a restart of the app would destroy. */
export const isRestartBlocked = (): boolean => holds.get() > 0;

/** Keeps the app from restarting by itself until the returned function is called. */
export function blockRestart(): () => void {
  holds.set(holds.get() + 1);
  let isHeld = true;
  return () => {
    if (isHeld) holds.set(holds.get() - 1);
    isHeld = false;
  };
}

/** Within this time after a return, the app receives a reply typed into a notification, which a restart would lose. */
export const HEARS_WITHIN = 500;
const RESTS_FOR = 2000;

/**
 * Runs a disruptive job, such as a restart, after a return to the app: after half a second, or if it is blocked then,
 * two seconds after the last block has ended. It is cancelled if the app is hidden again, or by the returned function.
 */
export function whenRestartAllowed(job: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const cancel = () => {
    clearTimeout(timer);
    for (const stop of stops) stop();
  };
  const wait = (time: number) => {
    clearTimeout(timer);
    timer = setTimeout(() => {
      if (isRestartBlocked()) return;
      cancel();
      job();
    }, time);
  };
  const stops = [
    holds.subscribe(() => wait(RESTS_FOR)),
    subscribeToVisibility((visibility) => {
      if (visibility === "hidden") cancel();
    }),
  ];
  wait(HEARS_WITHIN);
  return cancel;
}

const SETTLES_IN = 1000;

/**
 * Like `blockRestart`, while something opened by the app covers it: the camera, a browser, another app's dialog. Ends a
 * moment after the return, when the caller has its result.
 */
export function blockRestartUntilReturn(): void {
  const release = blockRestart();
  const stop = subscribeToVisibility((visibility) => {
    if (visibility === "hidden") return;
    stop();
    setTimeout(release, SETTLES_IN);
  });
}
