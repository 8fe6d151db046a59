import type { BottomSheetModal } from "@gorhom/bottom-sheet";
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from "react";
import { nextFrame } from "@/platform/next-frame";
import { useBackKey } from "../back-key";
import { haptics } from "../haptics";
import type { WaysOut } from "../leaving/ways-out";
import { noteChangedView } from "../use-meant-taps";
import { createPresence } from "./presence";

/** Shows and hides a sheet as its owner wants it, and tells the owner when the user has closed it by one of its ways out. */
export function usePresence(open: boolean, locked: boolean, waysOut: WaysOut, onClose?: () => void) {
  const modal = useRef<BottomSheetModal>(null);
  // Its owner still takes it for open.
  const [isFalling, setIsFalling] = useState(false);
  const [presence] = useState(() =>
    createPresence({
      present: () => modal.current?.present(),
      dismiss: () => modal.current?.dismiss(),
    }),
  );

  useEffect(() => {
    if (open) haptics.light();
    setIsFalling(false);
    presence.want(open);
  }, [open, presence]);
  // Drawn together with whatever the owner makes of it.
  const [timesClosed, setTimesClosed] = useState(0);
  useEffect(() => {
    if (timesClosed > 0) presence.heard();
  }, [timesClosed, presence]);
  useLayoutEffect(() => presence.lock(locked), [locked, presence]);
  useLayoutEffect(() => {
    presence.arrive();
    return presence.leave;
  }, [presence]);
  const leave = useCallback(() => {
    // What was typed is saved or given up already when its owner lets the sheet fall.
    if (presence.canBeLeft()) waysOut.leave(presence.back);
  }, [waysOut, presence]);
  useBackKey(open, () => {
    if (!presence.isOpen()) return false;
    leave();
    return true;
  });

  const layer = {
    ref: modal,
    onAnimate: (from: number, to: number) => {
      if (to >= 0) {
        // A slow phone may have drawn it long before it rises.
        if (from < 0) noteChangedView();
        setIsFalling(false);
        presence.rising();
      } else if (waysOut.isGuarded() && presence.isFallingByHand()) {
        modal.current?.snapToIndex(0);
        // To draw the question takes a while. On a slow phone the sheet would land before it turns.
        void nextFrame().then(leave);
      } else setIsFalling(presence.isOpen());
    },
    onChange: (index: number) => {
      if (index < 0) return;
      setIsFalling(false);
      presence.resting();
    },
    onDismiss: () => {
      if (!presence.closed(waysOut.isGuarded()) || !onClose) return;
      onClose();
      setTimesClosed((times) => times + 1);
    },
  };
  return { layer, leave, isFalling };
}
