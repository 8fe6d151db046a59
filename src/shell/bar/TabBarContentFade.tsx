import { View } from "react-native";
import { gradientFill } from "@/platform/screen/gradient-fill";
import { withAlpha } from "@/ui/theme/color-math";
import { semanticColor } from "@/ui/theme/tokens";

/** Fades the page out behind the bar. */
export function TabBarContentFade({ height, isDark }: { height: number; isDark: boolean }) {
  const color = semanticColor("bg", isDark);
  const fill = gradientFill([
    [withAlpha(color, 0), 0],
    [withAlpha(color, 0.85), 45],
    [color, 100],
  ]);
  return <View pointerEvents="none" className="absolute inset-x-0 bottom-0" style={[{ height }, fill]} />;
}
