import { type Insets, type PressableProps, View } from "react-native";

/** Browsers don't support `hitSlop`: an invisible view behind the children extends the touch area. */
export function withTouchArea(
  children: PressableProps["children"],
  reach: Insets | null | undefined,
): PressableProps["children"] {
  if (!reach || typeof children === "function") return children;
  const { top = 0, bottom = 0, left = 0, right = 0 } = reach;
  return (
    <>
      <View style={{ position: "absolute", top: -top, bottom: -bottom, left: -left, right: -right }} />
      {children}
    </>
  );
}
