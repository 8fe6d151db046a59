/** The commands of the sheet library. It reports later when a sheet has really closed. */
interface Layer {
  present: () => void;
  dismiss: () => void;
}

/** How long a sheet may take to close before `dismiss` is retried. */
const ASK_AGAIN_AFTER = 800;

/** Reconciles what the owner of a sheet wants and what the user does with the actual state in the sheet library. */
export function createPresence(layer: Layer) {
  let isWanted = false;
  let isPresented = false;
  let isGone = false;
  let isLocked = false;
  let askedToClose: "by owner" | "by user" | null = null;
  let askAgain: ReturnType<typeof setTimeout> | undefined;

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
      clearTimeout(askAgain);
      if (open) present();
      else if (isPresented) {
        askedToClose = "by owner";
        layer.dismiss();
        askAgain = setTimeout(() => isPresented && layer.dismiss(), ASK_AGAIN_AFTER);
      }
    },

    /** While locked, the sheet is closed by its owner alone. */
    lock: (locked: boolean) => {
      isLocked = locked;
    },

    /** The user goes back. */
    back: () => {
      if (!canBeLeft()) return;
      askedToClose = "by user";
      layer.dismiss();
    },

    /** Whether a closing sheet was dragged down: nothing else has closed it. */
    isFallingByHand: () => canBeLeft() && askedToClose === null,

    /** The sheet begins to rise. Repeats a `dismiss` that the library has ignored while it was mounting the sheet. */
    rising: () => {
      if (!isWanted || askedToClose === "by user") layer.dismiss();
    },

    /** The sheet has come to rest, open. */
    resting: () => {
      if (isWanted && askedToClose === "by owner") askedToClose = null;
    },

    /** The sheet has closed. True if the user did it, and the owner has to be told. */
    closed: (isGuarded: boolean) => {
      const wasOwner = askedToClose === "by owner";
      const wasUnasked = isGuarded && askedToClose === null;
      isPresented = false;
      askedToClose = null;
      if (isGone || !isWanted) return false;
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
    heard: () => {
      if (isWanted && !isPresented && !isGone) present();
    },

    arrive: () => {
      isGone = false;
    },

    /** The owner was unmounted. The library alone would leave a sheet on the screen that was still rising. */
    leave: () => {
      isGone = true;
      clearTimeout(askAgain);
      if (isPresented) layer.dismiss();
    },
  };
}
