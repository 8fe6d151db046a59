import type { ScrollViewProps, ViewStyle } from "react-native";

/** The browser would move it by itself when a heading comes above the list, which the phone doesn't. */
const UNMOVED = { overflowAnchor: "none" } as ViewStyle;

/** There are wheels and keys too. A field keeps its keys to itself, so they are heard on their way to it. */
export const keptPlace = (onHandled: () => void): ScrollViewProps => ({
  style: UNMOVED,
  onPointerDown: onHandled,
  ...{ onWheel: onHandled, onKeyDownCapture: onHandled },
});
