import type { Insets, PressableProps } from "react-native";

/** A control's children, with a larger touch area around them. Phones support `hitSlop` for that. */
export const withTouchArea = (
  children: PressableProps["children"],
  _reach: Insets | null | undefined,
): PressableProps["children"] => children;
