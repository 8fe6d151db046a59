import { SERIES_DARK, WEB_COLORS } from "../theme/class-theme";
import { withAlpha } from "../theme/color-math";
import { WEB_THEMED } from "../theme/palettes";
import { useAppTheme } from "../theme/ThemeProvider";
import { type Scheme, SEMANTIC_COLORS } from "../theme/tokens";

const SOFT = 0.18;

function colorsFor(scheme: Scheme) {
  const series = scheme === "dark" ? SERIES_DARK : WEB_COLORS.series;
  const muted = WEB_THEMED[scheme]["ink-muted"];
  const { border, surface, ink } = SEMANTIC_COLORS[scheme];
  return {
    primary: series[1],
    primarySoft: withAlpha(series[1], SOFT),
    secondary: series[2],
    secondarySoft: withAlpha(series[2], SOFT),
    series3: series[3],
    series4: series[4],
    series5: series[5],
    neutral: muted,
    grid: border,
    text: muted,
    surface,
    ink,
  };
}

export type ChartPalette = ReturnType<typeof colorsFor>;

const PALETTES: Readonly<Record<Scheme, ChartPalette>> = {
  light: colorsFor("light"),
  dark: colorsFor("dark"),
};

/** The colours of every chart. A company's accent does not touch them. */
export const useChartColors = (): ChartPalette => PALETTES[useAppTheme().isDark ? "dark" : "light"];
