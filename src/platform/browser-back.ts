interface Leaving {
  /** Nothing would be lost. */
  isFree: () => boolean;
  /** Calls `go`, perhaps after a question. */
  leave: (go: () => void) => void;
}

/** Only a browser has buttons of its own that lead away from a page. The phone's back key is heard in `back-key.ts`. */
export const watchBrowserButtons = (_leaving: Leaving): void => undefined;
