import type { ViewStyle } from "react-native";

/** A colour and where it stands, in percent from the top. */
export type GradientStop = readonly [color: string, at: number];

/** Fills a view with colours that run into each other from top to bottom. */
export const gradientFill = (stops: readonly GradientStop[]): ViewStyle => ({
  experimental_backgroundImage: `linear-gradient(to bottom, ${stops.map(([color, at]) => `${color} ${at}%`).join(", ")})`,
});
