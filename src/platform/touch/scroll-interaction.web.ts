import type { ScrollViewProps, ViewStyle } from "react-native";

/**
 * Turns off scroll anchoring, by which a browser would move the view when a heading is inserted above the list. Phones
 * don't do that.
 */
const UNMOVED = { overflowAnchor: "none" } as ViewStyle;

/** Also reports the wheel and keys. These in the capture phase, since a field stops the propagation of its keys. */
export const scrollInteractionProps = (onHandled: () => void): ScrollViewProps => ({
  style: UNMOVED,
  onPointerDown: onHandled,
  ...{ onWheel: onHandled, onKeyDownCapture: onHandled },
});
