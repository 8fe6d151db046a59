import { useEffect, useRef } from "react";
import type { GestureResponderEvent, HostInstance } from "react-native";
import { moveScreenReaderTo } from "@/platform/accessibility/screen-reader";
import { nextFrame } from "@/platform/screen/next-frame";
import { pressedBy } from "@/platform/touch/tap";

/** The last pressed controls, newest first. One isn't enough: a menu item is gone by the time what it opened closes. */
let pressed: readonly HostInstance[] = [];
const REMEMBERED = 4;

export function notePressed(event: GestureResponderEvent | undefined): void {
  const control = event && pressedBy(event);
  if (control) pressed = [control, ...pressed.filter((other) => other !== control)].slice(0, REMEMBERED);
}

/** Returns a function that moves the screen reader to the last control pressed so far that still exists. */
function createFocusReturn(): () => void {
  const controls = pressed;
  return () => moveScreenReaderTo(controls.find(({ isConnected }) => isConnected) ?? null);
}

/**
 * The same for overlays that close later than `open` says: call the result then. It leads to the control pressed before
 * the opening.
 */
export function useFocusReturn(open: boolean): () => void {
  const returnFocus = useRef<() => void>(undefined);
  useEffect(() => {
    if (open) returnFocus.current = createFocusReturn();
  }, [open]);
  return () => returnFocus.current?.();
}

/** After closing, moves the screen reader back to the control that opened it. */
export function useRestoreFocus(open: boolean): void {
  useEffect(() => {
    if (!open) return;
    const goBack = createFocusReturn();
    // A frame later, because the page is still hidden from the screen reader now.
    return () => void nextFrame().then(goBack);
  }, [open]);
}
