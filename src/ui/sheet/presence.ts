/** What the sheet layer does for a sheet. It says later when a sheet has really closed. */
interface Layer {
  present: () => void;
  dismiss: () => void;
}

/** How long a sheet may take to close before it is asked once more. */
const ASK_AGAIN_AFTER = 800;

/** Keeps apart what the owner of a sheet wants, what the user does, and what the layer has come round to. */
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

    /** The sheet begins to fall, and nobody has asked it to: someone drags it down. */
    isFallingByHand: () => canBeLeft() && askedToClose === null,

    /** The sheet begins to rise. While it was still being built, the layer was deaf. */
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
      // Wanted again, or locked, while it was still on its way out; or the question before came too late.
      const comesBack = wasOwner || isLocked || wasUnasked;
      if (comesBack) present();
      return !comesBack;
    },

    /**
     * The owner has heard that it closed. One who has opened it anew on its way out thinks it open all the time, and will
     * not ask for it again.
     */
    heard: () => {
      if (isWanted && !isPresented && !isGone) present();
    },

    arrive: () => {
      isGone = false;
    },

    /** The owner itself has gone. The layer alone would leave a sheet that was still rising on the screen. */
    leave: () => {
      isGone = true;
      clearTimeout(askAgain);
      if (isPresented) layer.dismiss();
    },
  };
}
