import { type PressableProps, View } from "react-native";

/** The browser knows no `hitSlop`: an unseen piece of the control reaches beyond it, beneath what it holds. */
export function withTouchArea(
  children: PressableProps["children"],
  hitSlop: PressableProps["hitSlop"],
): PressableProps["children"] {
  if (!hitSlop || typeof children === "function") return children;
  const reach = typeof hitSlop === "number" ? undefined : hitSlop;
  const edge = (side: "top" | "bottom" | "left" | "right") => -(reach ? (reach[side] ?? 0) : Number(hitSlop));
  return (
    <>
      <View
        style={{
          position: "absolute",
          top: edge("top"),
          bottom: edge("bottom"),
          left: edge("left"),
          right: edge("right"),
        }}
      />
      {children}
    </>
  );
}
