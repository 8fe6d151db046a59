import { useEffect, useRef } from "react";
import type { GestureResponderEvent, HostInstance } from "react-native";
import { nextFrame } from "@/platform/next-frame";
import { readFrom } from "@/platform/screen-reader";
import { pressedBy } from "@/platform/tap";

/** What was pressed last, the newest first. An entry of a menu has gone by the time when what it opened closes. */
let pressed: readonly HostInstance[] = [];
const REMEMBERED = 4;

export function notePressed(event: GestureResponderEvent | undefined): void {
  const control = event && pressedBy(event);
  if (control) pressed = [control, ...pressed.filter((other) => other !== control)].slice(0, REMEMBERED);
}

/** The way back to what was pressed until now, as far as it is still there. */
function wayBack(): () => void {
  const controls = pressed;
  return () => readFrom(controls.find(({ isConnected }) => isConnected) ?? null);
}

/** The same for what closes in its own time: leads back to what was pressed before it opened. */
export function useWayBack(open: boolean): () => void {
  const way = useRef<() => void>(undefined);
  useEffect(() => {
    if (open) way.current = wayBack();
  }, [open]);
  return () => way.current?.();
}

/** Once it has closed, a screen reader goes on at the control that opened it. */
export function useReadOn(open: boolean): void {
  useEffect(() => {
    if (!open) return;
    const goBack = wayBack();
    // The page is still hidden from the screen reader while this closes.
    return () => void nextFrame().then(goBack);
  }, [open]);
}
