/** Called when the user goes back. Returns true if it has handled that. */
export type BackListener = () => boolean;

/** Takes a listener and returns the function that removes it. */
export type ListenForBack = (listener: BackListener) => () => void;

export interface BackStack {
  listen: ListenForBack;
  /** Calls the listeners, the newest first, until one has handled it. */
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
