/** The commands of the sheet library. It reports later when a sheet has really closed. */
interface Layer {
  present: () => void;
  dismiss: () => void;
}

/** How long a sheet may take to close before `dismiss` is retried. */
const RETRY_AFTER_MS = 800;

/** Reconciles what the owner of a sheet wants and what the user does with the actual state in the sheet library. */
export function createPresence(layer: Layer) {
  let isWanted = false;
  let isPresented = false;
  let isUnmounted = false;
  let isLocked = false;
  let closeRequest: "by owner" | "by user" | null = null;
  let retryTimer: ReturnType<typeof setTimeout> | undefined;

  const present = () => {
    isPresented = true;
    layer.present();
  };

  const isOpen = () => isPresented && isWanted;
  const canBeLeft = () => isOpen() && !isLocked;

  return {
    isOpen,
    canBeLeft,

    /** The owner opens or closes the sheet. */
    want: (open: boolean) => {
      isWanted = open;
      clearTimeout(retryTimer);
      if (open) present();
      else if (isPresented) {
        closeRequest = "by owner";
        layer.dismiss();
        retryTimer = setTimeout(() => isPresented && layer.dismiss(), RETRY_AFTER_MS);
      }
    },

    /** While locked, the sheet is closed by its owner alone. */
    lock: (locked: boolean) => {
      isLocked = locked;
    },

    /** The user goes back. */
    back: () => {
      if (!canBeLeft()) return;
      closeRequest = "by user";
      layer.dismiss();
    },

    /** Whether a closing sheet was dragged down: nothing else has closed it. */
    isFallingByHand: () => canBeLeft() && closeRequest === null,

    /** The sheet begins to rise. Repeats a `dismiss` that the library has ignored while it was mounting the sheet. */
    rising: () => {
      // It may rise only after its owner's closing has been reported.
      if (!isWanted) closeRequest = "by owner";
      if (!isWanted || closeRequest === "by user") layer.dismiss();
    },

    /**
     * The sheet has come to rest, open. If it is wanted again, the library has ignored the owner's `dismiss`, or is only
     * about to begin it: on a slow phone it reports the end of the rise first.
     */
    resting: () => {
      if (!isWanted || closeRequest !== "by owner") return;
      clearTimeout(retryTimer);
      retryTimer = setTimeout(() => {
        if (closeRequest === "by owner") closeRequest = null;
      }, RETRY_AFTER_MS);
    },

    /** The sheet has closed. True if the user did it, and the owner has to be told. */
    closed: (isGuarded: boolean) => {
      const wasOwner = closeRequest === "by owner";
      const wasUnasked = isGuarded && closeRequest === null;
      isPresented = false;
      closeRequest = null;
      if (isUnmounted || !isWanted) return false;
      // Reopens it if it was wanted again, or locked, while closing, or if it closed before the question about unsaved
      // input.
      const comesBack = wasOwner || isLocked || wasUnasked;
      if (comesBack) present();
      return !comesBack;
    },

    /**
     * The owner has got `onClose`. If it had reopened the sheet during the closing, its `open` hasn't changed, so the
     * sheet has to be presented from here.
     */
    ownerNotified: () => {
      if (isWanted && !isPresented && !isUnmounted) present();
    },

    mounted: () => {
      isUnmounted = false;
    },

    /** The owner was unmounted. The library alone would leave a sheet on the screen that was still rising. */
    unmounted: () => {
      isUnmounted = true;
      clearTimeout(retryTimer);
      if (isPresented) layer.dismiss();
    },
  };
}
