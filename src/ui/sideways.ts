import type { PanGesture } from "react-native-gesture-handler";

/**
 * A drag for swipes to the side. A finger that first goes up or down belongs to what scrolls there, however quick it is.
 * (It takes the drag with its callbacks: only those that are written behind `Gesture.Pan()` run on the animation thread.)
 */
export const sideways = (pan: PanGesture, startsAfter: number, failsAfter: number): PanGesture =>
  pan.activeOffsetX([-startsAfter, startsAfter]).failOffsetY([-failsAfter, failsAfter]);
