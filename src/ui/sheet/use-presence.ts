import type { BottomSheetModal } from "@gorhom/bottom-sheet";
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from "react";
import { nextFrame } from "@/platform/screen/next-frame";
import { useBackKey } from "../back-key";
import { haptics } from "../haptics";
import type { LeaveGuard } from "../leaving/leave-guard";
import { noteViewChange } from "../use-tap-guard";
import { createPresence } from "./presence";

/** Connects a sheet's `open` and `onClose` with the sheet library, see `createPresence`. */
export function usePresence(open: boolean, locked: boolean, leaveGuard: LeaveGuard, onClose?: () => void) {
  const modal = useRef<BottomSheetModal>(null);
  // The user is closing the sheet, while the owner's `open` is still true.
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
  // A state, so that the effect runs after the owner has rendered its reaction to `onClose`.
  const [timesClosed, setTimesClosed] = useState(0);
  useEffect(() => {
    if (timesClosed > 0) presence.ownerNotified();
  }, [timesClosed, presence]);
  useLayoutEffect(() => presence.lock(locked), [locked, presence]);
  useLayoutEffect(() => {
    presence.mounted();
    return presence.unmounted;
  }, [presence]);
  const leave = useCallback(() => {
    // If the owner is closing the sheet, the input is saved or discarded already.
    if (presence.canBeLeft()) leaveGuard.leave(presence.back);
  }, [leaveGuard, presence]);
  useBackKey(open, () => {
    if (!presence.isOpen()) return false;
    leave();
    return true;
  });

  const layer = {
    ref: modal,
    onAnimate: (from: number, to: number) => {
      if (to >= 0) {
        // A slow phone may have rendered the sheet long before it rises.
        if (from < 0) noteViewChange();
        setIsFalling(false);
        presence.rising();
      } else if (leaveGuard.isGuarded() && presence.isFallingByHand()) {
        modal.current?.snapToIndex(0);
        // A frame later, because rendering the question takes a while: on a slow phone the sheet would close before it
        // turns back.
        void nextFrame().then(leave);
      } else setIsFalling(presence.isOpen());
    },
    onChange: (index: number) => {
      if (index < 0) return;
      setIsFalling(false);
      presence.resting();
    },
    onDismiss: () => {
      if (!presence.closed(leaveGuard.isGuarded()) || !onClose) return;
      onClose();
      setTimesClosed((times) => times + 1);
    },
  };
  return { layer, leave, isFalling };
}
