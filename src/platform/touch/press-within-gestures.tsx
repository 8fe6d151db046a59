import type { ReactElement } from "react";
import { Gesture, GestureDetector } from "react-native-gesture-handler";

interface PressWithinGesturesProps {
  onPress: () => void;
  /** A button with the same `onPress`, for keys and screen readers. */
  children: ReactElement;
}

/** A button inside a view that has a tap gesture itself: a phone delivers a touch only to the innermost gesture. */
export function PressWithinGestures({ onPress, children }: PressWithinGesturesProps) {
  const tap = Gesture.Tap().runOnJS(true).onEnd(onPress);
  return <GestureDetector gesture={tap}>{children}</GestureDetector>;
}
