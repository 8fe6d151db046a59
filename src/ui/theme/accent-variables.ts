import { type AccentPalette, accentPaletteFor } from "./color-math";
import { type CssVariables, cssVariablesFor, hexToChannels } from "./css-variables";
import type { SemanticName } from "./tokens";

/** The tokens that each colour of an accent overrides. */
const OVERRIDDEN_TOKENS: Readonly<Record<keyof AccentPalette, readonly SemanticName[]>> = {
  primary: ["brand", "focus", "recovery-recovering"],
  "primary-dark": ["brand-hover"],
  "primary-light": ["brand-tint"],
  "primary-text": ["brand-text"],
  "on-primary": ["on-brand"],
};

const KEYS = Object.keys(OVERRIDDEN_TOKENS) as (keyof AccentPalette)[];
const namesFor = (key: keyof AccentPalette): string[] => [
  `--m-${key}`,
  ...OVERRIDDEN_TOKENS[key].map((token) => `--t-${token}`),
];
const OVERRIDDEN_VARIABLES = new Set(KEYS.flatMap(namesFor));

/** The variables that an accent overrides, with its colours; without an accent, with their defaults. */
export function accentVariables(accent: string | null, isDark: boolean): CssVariables {
  if (accent === null) {
    return Object.fromEntries(
      Object.entries(cssVariablesFor(isDark)).filter(([name]) => OVERRIDDEN_VARIABLES.has(name)),
    );
  }
  const palette = accentPaletteFor(accent, isDark);
  return Object.fromEntries(
    KEYS.flatMap((key) => namesFor(key).map((name) => [name, hexToChannels(palette[key])])),
  );
}
