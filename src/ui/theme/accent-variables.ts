import { type AccentPalette, accentPaletteFor } from "./color-math";
import { type CssVariables, cssVariablesFor, hexToChannels } from "./css-variables";
import type { SemanticName } from "./tokens";

/** The tokens that each colour of an accent overrides. */
const FOLLOWERS: Readonly<Record<keyof AccentPalette, readonly SemanticName[]>> = {
  primary: ["brand", "focus", "recovery-recovering"],
  "primary-dark": ["brand-hover"],
  "primary-light": ["brand-tint"],
  "primary-text": ["brand-text"],
  "on-primary": ["on-brand"],
};

const KEYS = Object.keys(FOLLOWERS) as (keyof AccentPalette)[];
const namesFor = (key: keyof AccentPalette): string[] => [
  `--m-${key}`,
  ...FOLLOWERS[key].map((token) => `--t-${token}`),
];
const MOVED = new Set(KEYS.flatMap(namesFor));

/** The variables that an accent overrides, with its colours; without an accent, with their defaults. */
export function accentVariables(accent: string | null, isDark: boolean): CssVariables {
  if (accent === null) {
    return Object.fromEntries(Object.entries(cssVariablesFor(isDark)).filter(([name]) => MOVED.has(name)));
  }
  const palette = accentPaletteFor(accent, isDark);
  return Object.fromEntries(
    KEYS.flatMap((key) => namesFor(key).map((name) => [name, hexToChannels(palette[key])])),
  );
}
