import type { PressableProps } from "react-native";

/** Props for a control with a long press: in a browser, a right click does the same. */
export const pressedByRightClick = (_onLongPress: PressableProps["onLongPress"]): object | undefined =>
  undefined;
