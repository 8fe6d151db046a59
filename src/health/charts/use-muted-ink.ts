import { useIsDark } from "@/ui/theme/ThemeProvider";
import { type Scheme, SEMANTIC_COLORS } from "@/ui/theme/tokens";

const inkOf = (scheme: Scheme) => {
  const colors = SEMANTIC_COLORS[scheme];
  return {
    track: colors["surface-2"],
    stub: colors.border,
    goal: colors["ink-3"],
    dotFill: colors.surface,
    belowGoalOpacity: scheme === "dark" ? 0.75 : 0.55,
  };
};

const LIGHT = inkOf("light");
const DARK = inkOf("dark");

/** The muted colours of a week chart. */
export const useMutedInk = () => (useIsDark() ? DARK : LIGHT);
