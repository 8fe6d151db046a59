let holds = 0;

/** Whether something is open or under way that a restart of the app would destroy. */
export const isInUse = (): boolean => holds > 0;

/** Keeps the app from restarting by itself until the returned function is called. */
export function holdInUse(): () => void {
  holds += 1;
  let isHeld = true;
  return () => {
    if (isHeld) holds -= 1;
    isHeld = false;
  };
}
