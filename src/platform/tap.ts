import type { GestureResponderEvent } from "react-native";

/** When and where a finger was lifted. */
export interface Tap {
  at: number;
  x: number;
  y: number;
}

const DOUBLE_TAP_MS = 300;
// A finger doesn't come down twice on the same dot.
const SAME_PLACE = 24;

/** By the touch's own clock, since a busy app hears it late. Null for keys and screen readers, which have no place. */
export function tapOf(event: GestureResponderEvent): Tap | null {
  const { timestamp, pageX, pageY } = event?.nativeEvent ?? {};
  return timestamp === undefined ? null : { at: timestamp, x: pageX, y: pageY };
}

/** Whether a tap is the second half of a double tap. */
export const isSecondOf = (first: Tap, tap: Tap): boolean =>
  tap.at - first.at <= DOUBLE_TAP_MS && Math.hypot(tap.x - first.x, tap.y - first.y) <= SAME_PLACE;
