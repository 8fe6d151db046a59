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

/** So soon after a return the app has heard of a reply typed into a notification, which a restart would lose. */
export const HEARS_WITHIN = 500;
const RESTS_FOR = 2000;

/**
 * Does a job that ends what is open, just after a return to the app: at once, or when nothing has been in use for a
 * while. Once the app is hidden again it doesn't come to it; nor after a call of the returned function.
 */
export function onceUnused(job: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const callOff = () => {
    clearTimeout(timer);
    for (const stop of stops) stop();
  };
  const wait = (time: number) => {
    clearTimeout(timer);
    timer = setTimeout(() => {
      if (isInUse()) return;
      callOff();
      job();
    }, time);
  };
  const stops = [
    holds.subscribe(() => wait(RESTS_FOR)),
    subscribeToVisibility((visibility) => {
      if (visibility === "hidden") callOff();
    }),
  ];
  wait(HEARS_WITHIN);
  return callOff;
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
