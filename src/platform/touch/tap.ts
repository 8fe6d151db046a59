import type { GestureResponderEvent, HostInstance } from "react-native";

/** When and where something was tapped. */
export interface Tap {
  /** By the clock of `performance.now()`. On Android both count from the phone's start. */
  at: number;
  x: number;
  y: number;
  /** A mouse points at something before it clicks; a finger may be on its way to what has gone since. */
  isFinger: boolean;
  /** The browser counts it as a further click on the same place. */
  isRepeated: boolean;
}

/**
 * Has the time of the touch itself, which a busy app handles later. Null for keys and screen readers, which have no
 * position.
 */
export function tapOf(event: GestureResponderEvent): Tap | null {
  const { timestamp, pageX, pageY } = event?.nativeEvent ?? {};
  return timestamp === undefined
    ? null
    : { at: timestamp, x: pageX, y: pageY, isFinger: true, isRepeated: false };
}

/** What was pressed. */
export const pressedBy = (event: GestureResponderEvent): HostInstance => event.currentTarget;
