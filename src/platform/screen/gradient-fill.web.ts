import type { ViewStyle } from "react-native";
import type { GradientStop } from "./gradient-fill";

/** The browser knows the same gradient under its own name. */
export const gradientFill = (stops: readonly GradientStop[]): ViewStyle => {
  const colors = stops.map(([color, at]) => `${color} ${at}%`).join(", ");
  const style: ViewStyle & { backgroundImage: string } = {
    backgroundImage: `linear-gradient(to bottom, ${colors})`,
  };
  return style;
};
