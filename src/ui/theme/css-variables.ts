import { channelsOf, readableTextColor } from "./color-math";
import { APP_PALETTE, HUE_KEYS, METRIC_DARK, METRIC_LIGHT, NATIVE_THEMED, WEB_THEMED } from "./palettes";
import { SEMANTIC_COLORS, schemeOf, semanticColor } from "./tokens";

export type CssVariables = Readonly<Record<`--${string}`, string>>;

/** "#D83036" as "216 48 54": classes add their own opacity to the channels. */
export const hexToChannels = (color: string): string => channelsOf(color).join(" ");

const family = (prefix: string, colors: Readonly<Record<string, string>>) =>
  Object.entries(colors).map(([name, color]) => [`--${prefix}-${name}`, hexToChannels(color)]);

/** Every variable that the colour classes read, with its value in a scheme. */
export function cssVariablesFor(isDark = false): CssVariables {
  const scheme = schemeOf(isDark);
  const hues = isDark ? METRIC_DARK : METRIC_LIGHT;
  return Object.fromEntries([
    ...family("t", SEMANTIC_COLORS[scheme]),
    ...family("m", APP_PALETTE[scheme]),
    ...family("w", WEB_THEMED[scheme]),
    ...family("n", NATIVE_THEMED[scheme]),
    ...HUE_KEYS.flatMap((hue) => family(`metric-${hue}`, hues[hue])),
  ]);
}

/** Fine for icons and surfaces, but too pale for text on a light page. */
export const LETTER_COLORS = ["success", "warning"] as const;

/** Readable variants of these colours for text, used by classes such as `text-success-letters`. */
export const letterVariablesFor = (isDark: boolean): CssVariables =>
  Object.fromEntries(
    LETTER_COLORS.map((name) => [
      `--letters-${name}`,
      hexToChannels(readableTextColor(semanticColor(name, isDark), isDark)),
    ]),
  );
