import { StatusBar } from "expo-status-bar";
import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { View } from "react-native";
import { Uniwind, useUniwind } from "uniwind";
import { colorNavigationBar } from "@/platform/screen/navigation-bar";
import { rootDirection } from "@/platform/text/root-direction";
import { accentVariables } from "./accent-variables";
import { accentPaletteFor, isHexColor } from "./color-math";
import { applyColorMode, type ColorMode, isColorMode, saveColorMode, savedColorMode } from "./color-mode";
import {
  type AppPalette,
  appPalette,
  type ChartColors,
  chartColors,
  type MetricPalette,
  macroPalette,
  metricPalette,
} from "./palettes";

export interface AppTheme {
  mode: ColorMode;
  setMode: (mode: ColorMode) => void;
  isDark: boolean;
  /** The app's colours as values; with an accent, its brand colours are the accent's. */
  palette: AppPalette;
  /** The colour that a company gives the app, or null. */
  setAccentOverride: (color: string | null) => void;
  /** A colour being tried out; it hides the override. */
  setAccentPreview: (color: string | null) => void;
  metric: (hue: string) => MetricPalette;
  macro: (kind: string) => MetricPalette;
  chart: ChartColors;
}

const ThemeContext = createContext<AppTheme | null>(null);

export function useAppTheme(): AppTheme {
  const theme = useContext(ThemeContext);
  if (!theme) throw new Error("useAppTheme must be used within ThemeProvider");
  return theme;
}

/** The scheme alone, for small parts that may also be drawn without a provider; light there. */
export const useIsDark = (): boolean => useContext(ThemeContext)?.isDark ?? false;

/**
 * Applies the accent to the colour classes of the whole app, including dialogs, which are rendered outside its root
 * element.
 */
function useAccentOnClasses(accent: string | null) {
  const applied = useRef<string | null>(null);
  useLayoutEffect(() => {
    if (applied.current === accent) return;
    applied.current = accent;
    Uniwind.updateCSSVariables("light", accentVariables(accent, false));
    Uniwind.updateCSSVariables("dark", accentVariables(accent, true));
  }, [accent]);
}

function startMode(): ColorMode {
  const mode = savedColorMode();
  applyColorMode(mode);
  return mode;
}

export function ThemeProvider({ children }: { children: ReactNode }) {
  const [mode, setModeState] = useState(startMode);
  const [override, setOverride] = useState<string | null>(null);
  const [preview, setPreview] = useState<string | null>(null);
  // Values and classes take their scheme from the same place, so they never disagree.
  const isDark = useUniwind().theme === "dark";
  const accent = [preview, override].find(isHexColor) ?? null;
  useAccentOnClasses(accent);
  useEffect(() => colorNavigationBar(isDark), [isDark]);

  const theme: AppTheme = {
    mode,
    setMode: (next) => {
      if (!isColorMode(next)) return;
      saveColorMode(next);
      applyColorMode(next);
      setModeState(next);
    },
    isDark,
    palette: accent ? { ...appPalette(isDark), ...accentPaletteFor(accent, isDark) } : appPalette(isDark),
    setAccentOverride: setOverride,
    setAccentPreview: setPreview,
    metric: (hue) => metricPalette(hue, isDark),
    macro: (kind) => macroPalette(kind, isDark),
    chart: chartColors(isDark),
  };

  return (
    <ThemeContext value={theme}>
      <View {...rootDirection} className="flex-1 bg-bg">
        <StatusBar style={isDark ? "light" : "dark"} />
        {children}
      </View>
    </ThemeContext>
  );
}
