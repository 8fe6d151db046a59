import type { View } from "react-native";

/** `x` counts from the left edge in every layout direction. */
export interface Place {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Tells where a view lies on the whole screen. */
export function placeOnScreen(view: View | null, tell: (place: Place) => void): void {
  view?.measure((_x, _y, width, height, x, y) => tell({ x, y, width, height }));
}
