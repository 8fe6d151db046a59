import type { Insets, PressableProps } from "react-native";

/** What a control holds, with the room around it in which a touch still counts. A phone itself keeps to `hitSlop`. */
export const withTouchArea = (
  children: PressableProps["children"],
  _reach: Insets | null | undefined,
): PressableProps["children"] => children;
