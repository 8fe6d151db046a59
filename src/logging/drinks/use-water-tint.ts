import { withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";

/** The colour of water, and the same as a surface. */
export function useWaterTint() {
  const isDark = useIsDark();
  const water = semanticColor("water", isDark);
  return { water, tint: withAlpha(water, isDark ? 0.16 : 0.1) };
}
