import type { BottomSheetModal } from "@gorhom/bottom-sheet";
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { useBackKey } from "../back-key";
import { haptics } from "../haptics";

/** The sheet layer loses a request to close while it is still building the sheet. */
const ASK_AGAIN_AFTER = 800;

/**
 * Shows and hides a sheet as its owner wants it, and tells the owner when the user has closed it.
 * Of the owner's own closing nobody needs to be told.
 */
export function usePresence(open: boolean, onClose?: () => void) {
  const modal = useRef<BottomSheetModal>(null);
  const state = useRef({ isWanted: false, isPresented: false, isClosedByOwner: false, isGone: false });
  const reportClose = useEffectEvent(() => onClose?.());

  useEffect(() => {
    const { current } = state;
    current.isWanted = open;
    if (open) {
      current.isPresented = true;
      haptics.light();
      modal.current?.present();
      return;
    }
    if (!current.isPresented) return;
    current.isClosedByOwner = true;
    modal.current?.dismiss();
    const askAgain = setTimeout(() => {
      if (current.isPresented) modal.current?.dismiss();
    }, ASK_AGAIN_AFTER);
    return () => clearTimeout(askAgain);
  }, [open]);

  useLayoutEffect(() => {
    const { current } = state;
    current.isGone = false;
    const sheet = modal.current;
    return () => {
      current.isGone = true;
      // A sheet that leaves while it is still rising would otherwise stay on the screen for good.
      if (current.isPresented) sheet?.dismiss();
    };
  }, []);

  useBackKey(open, () => {
    if (!state.current.isPresented) return false;
    modal.current?.dismiss();
    return true;
  });

  return {
    modal,
    /** The sheet has come to rest at a height, or at -1 when it is closed. */
    onChange: (index: number) => {
      if (index >= 0 && state.current.isWanted) state.current.isClosedByOwner = false;
    },
    onDismiss: () => {
      const { current } = state;
      const wasOwner = current.isClosedByOwner;
      current.isPresented = false;
      current.isClosedByOwner = false;
      if (current.isGone || !current.isWanted) return;
      if (wasOwner) {
        // Wanted again while it was still on its way out.
        current.isPresented = true;
        modal.current?.present();
      } else reportClose();
    },
  };
}
