import type { PanGesture } from "react-native-gesture-handler";

/**
 * Limits a pan gesture to horizontal swipes: one that starts vertically fails, however quick it is, and is left to the
 * scroller. Pass the gesture with its callbacks: only those chained directly to `Gesture.Pan()` run on the UI thread.
 */
export const horizontalPan = (pan: PanGesture, startsAfter: number, failsAfter: number): PanGesture =>
  pan.activeOffsetX([-startsAfter, startsAfter]).failOffsetY([-failsAfter, failsAfter]);
