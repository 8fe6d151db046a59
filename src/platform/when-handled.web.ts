import type { ScrollViewProps } from "react-native";

/** There are wheels and keys too. A field keeps its keys to itself, so they are heard on their way to it. */
export const whenHandled = (listener: () => void): ScrollViewProps => ({
  onPointerDown: listener,
  ...{ onWheel: listener, onKeyDownCapture: listener },
});
