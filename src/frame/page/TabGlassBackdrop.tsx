import { View } from "react-native";
import { gradientFill } from "@/platform/screen/gradient-fill";
import { withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";

/** A faint gradient of the brand's colour behind a page, strongest at its top. */
export function TabGlassBackdrop() {
  const isDark = useIsDark();
  const color = semanticColor("brand", isDark);
  const strength = isDark ? 0.1 : 0.2;
  const fill = gradientFill([
    [withAlpha(color, strength), 0],
    [withAlpha(color, strength * 0.25), 55],
    [withAlpha(color, 0), 100],
  ]);
  return <View pointerEvents="none" className="absolute inset-0" style={fill} />;
}
