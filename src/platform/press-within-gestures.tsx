import type { ReactElement } from "react";
import { Gesture, GestureDetector } from "react-native-gesture-handler";

interface PressWithinGesturesProps {
  onPress: () => void;
  /** A button with the same `onPress`, for keys and screen readers. */
  children: ReactElement;
}

/** A button inside something that follows taps itself: there a phone gives a touch to the innermost gesture alone. */
export function PressWithinGestures({ onPress, children }: PressWithinGesturesProps) {
  const tap = Gesture.Tap().runOnJS(true).onEnd(onPress);
  return <GestureDetector gesture={tap}>{children}</GestureDetector>;
}
