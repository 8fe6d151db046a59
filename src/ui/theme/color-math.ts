import type { AppPalette } from "./palettes";
import { SEMANTIC_COLORS, semanticColor } from "./tokens";

const HEX_COLOR = /^#[0-9a-f]{6}$/i;

export const isHexColor = (color: unknown): color is string =>
  typeof color === "string" && HEX_COLOR.test(color);

/** Red, green and blue, 0 to 255. */
export const channelsOf = (color: string): number[] => {
  const digits = color.replace("#", "");
  return [0, 2, 4].map((start) => Number.parseInt(digits.slice(start, start + 2), 16));
};

/** The colour made transparent. What isn't written as "#" and six digits stays as it is. */
export const withAlpha = (color: string, alpha: number): string =>
  isHexColor(color) ? `rgba(${channelsOf(color).join(", ")}, ${alpha})` : color;

/** The highlight of selected text, from a colour with or without "#". */
export const textSelectionColor = (color: string): string =>
  withAlpha(isHexColor(`#${color}`) ? `#${color}` : color, 0.3);

/** `weight` is the share of the first colour, 0 to 1. */
export function mixHexColors(a: string, b: string, weight: number): string {
  const other = channelsOf(b);
  const mixed = channelsOf(a).map((channel, index) =>
    Math.round(channel * weight + (other[index] ?? 0) * (1 - weight)),
  );
  return `#${mixed.map((channel) => channel.toString(16).padStart(2, "0")).join("")}`;
}

function luminance(color: string): number {
  const [red = 0, green = 0, blue = 0] = channelsOf(color).map((channel) => {
    const share = channel / 255;
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** Dark or white letters, whichever can be read on the background. */
export const readableInkOn = (background: string): string =>
  SEMANTIC_COLORS.light[luminance(background) > 0.4 ? "ink" : "on-brand"];

const STEPS = [0.15, 0.3, 0.45, 0.6, 0.75];

/** The colour itself, or the first mixture with `other` that can be read, or else the strongest one. */
function mixedUntil(isReadable: (color: string) => boolean, color: string, other: string): string {
  const mixed = STEPS.map((share) => mixHexColors(other, color, share));
  return [color, ...mixed].find(isReadable) ?? mixed.at(-1) ?? color;
}

const lightenedForDark = (accent: string): string =>
  mixedUntil((color) => luminance(color) >= 0.2, accent, "#FFFFFF");

/** The contrast ratio of a darker and a lighter colour: 1 for none, 21 for black on white. */
const contrast = (dark: string, light: string): number =>
  (luminance(light) + 0.05) / (luminance(dark) + 0.05);

/** A light accent serves as a surface, but not as letters on a light page. */
const darkenedForLight = (accent: string): string =>
  mixedUntil((color) => contrast(color, SEMANTIC_COLORS.light.bg) >= 4.5, accent, SEMANTIC_COLORS.light.ink);

/** A colour for text on a page, darkened or lightened as far as it takes to be readable. */
export const readableTextColor = (color: string, isDark: boolean): string =>
  isDark ? lightenedForDark(color) : darkenedForLight(color);

export type AccentPalette = Pick<
  AppPalette,
  "primary" | "primary-dark" | "primary-light" | "primary-text" | "on-primary"
>;

/** The colours of a company's accent, which replace the brand's. */
export function accentPaletteFor(accent: string, isDark = false): AccentPalette {
  const primary = isDark ? lightenedForDark(accent) : accent;
  return {
    primary,
    "primary-dark": mixHexColors(primary, SEMANTIC_COLORS.light.ink, 0.76),
    "primary-light": mixHexColors(accent, semanticColor("surface", isDark), 0.18),
    "primary-text": readableTextColor(accent, isDark),
    "on-primary": readableInkOn(primary),
  };
}
