/** Asked when someone goes back. True: it was dealt with. */
export type BackListener = () => boolean;

/** Takes a listener and returns the function that removes it. */
export type ListenForBack = (listener: BackListener) => () => void;

export interface BackStack {
  listen: ListenForBack;
  /** Asks the listeners, the newest first, until one has dealt with it. */
  press: () => boolean;
}

export function createBackStack(): BackStack {
  let listeners: readonly BackListener[] = [];
  return {
    listen: (listener) => {
      listeners = [listener, ...listeners];
      return () => {
        listeners = listeners.filter((other) => other !== listener);
      };
    },
    press: () => listeners.some((listener) => listener()),
  };
}
