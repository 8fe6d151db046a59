import { ActivityIndicator, type ColorValue } from "react-native";
import { useAppTheme } from "./theme/ThemeProvider";

export interface CircularProgressProps {
  /** A number chooses the nearer of the two sizes. */
  size?: "small" | "large" | number;
  color?: ColorValue;
  className?: string;
}

const LARGE_FROM = 36;

export function CircularProgress({ size = "small", color, className }: CircularProgressProps) {
  const { palette } = useAppTheme();
  const named = typeof size === "number" ? (size >= LARGE_FROM ? "large" : "small") : size;
  return <ActivityIndicator size={named} color={color ?? palette.primary} className={className} />;
}
