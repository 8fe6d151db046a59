import { LETTER_COLORS } from "./css-variables";
import { ARABIC_FONT_BY_WEIGHT, LATIN_FONT_BY_WEIGHT, WORDMARK_FONT_BY_WEIGHT } from "./fonts";
import { APP_PALETTE, HUE_KEYS, METRIC_LIGHT, NATIVE_THEMED } from "./palettes";
import { type AliasTable, resolveAliases, SEMANTIC_NAMES, type SemanticName } from "./tokens";

const SERIES = {
  1: "brand",
  2: "recovery-partial",
  3: "ink-2",
  4: "ink-3",
  5: "recovery-rested",
} as const;

const ALIASES = {
  canvas: "bg",
  background: "bg",
  "staff-paper": "bg",
  "skeleton-sheen": "surface",
  "success-tint": "surface-2",
  "info-tint": "surface-2",
  "tone-green-bg": "surface-2",
  "staff-chip": "surface-2",
  "chip-success-bg": "surface-2",
  "chip-warning-bg": "surface-2",
  "chip-warning-bg-dark": "surface-2",
  skeleton: "surface-2",
  divider: "border",
  line: "border",
  "line-strong": "border",
  "divider-soft": "border",
  "info-deep": "ink",
  "tone-green-ink": "ink",
  "staff-board": "ink",
  "staff-chip-ink": "ink",
  "staff-menu-name": "ink",
  "staff-warning-ink": "ink",
  "staff-attention": "ink",
  "chip-success-ink": "ink",
  "chip-warning-ink": "ink",
  "chip-warning-ink-dark": "ink",
  "staff-ink-fill": "ink",
  "ios-label": "ink",
  "ink-muted": "ink-2",
  info: "ink-2",
  "staff-crumb": "ink-2",
  "ios-body": "ink-2",
  "ios-caption": "ink-2",
  "connection-sleep": "ink-2",
  "ink-faint": "ink-3",
  "placeholder-ink": "ink-3",
  "staff-lime": "brand",
  "connection-heart": "brand",
  "danger-tint": "brand-tint",
  "accent-soft": "brand-tint",
  "staff-danger-tint": "brand-tint",
  "coach-avatar": "brand-tint",
  "receipt-read": "brand-text",
  "staff-moss": "brand-text",
  "coach-avatar-ink": "brand-text",
  alert: "danger",
  "staff-danger": "danger",
  "staff-warning-line": "warning",
  "staff-attention-line": "warning",
  "warning-on-dark": "warning",
  "connection-steps": "success",
  "map-fresh": "recovery-rested",
  "map-moderate": "recovery-partial",
  "connection-energy": "recovery-partial",
  "map-fatigued": "recovery-recovering",
  "map-idle": "muscle-base",
  ring: "focus",
  primary: { DEFAULT: "brand" },
  accent: {
    DEFAULT: "brand",
    100: "brand-tint",
    200: "brand-tint",
    300: "border",
    400: "brand",
    500: "brand",
    600: "brand-hover",
    700: "brand-hover",
    800: "brand-hover",
    900: "brand-hover",
  },
  accent2: {
    DEFAULT: "danger",
    100: "brand-tint",
    200: "brand-tint",
    300: "brand-tint",
    400: "danger",
    500: "danger",
    600: "danger",
    700: "danger",
    800: "danger",
    900: "danger",
  },
  series: SERIES,
  neutral: {
    100: "surface-2",
    200: "surface-2",
    300: "border",
    400: "ink-3",
    500: "ink-3",
    600: "ink-2",
    700: "ink-2",
    800: "ink",
    900: "ink",
  },
  mint: { DEFAULT: "brand-tint", ink: "brand-text", "ink-deep": "brand-text" },
  peach: { DEFAULT: "surface-2", ink: "ink", "ink-deep": "ink" },
  blue: { DEFAULT: "surface-2", ink: "ink", "ink-deep": "ink" },
  lilac: { DEFAULT: "surface-2", ink: "ink" },
} as const;

const FIXED = {
  white: "#FFFFFF",
  black: "#000000",
  transparent: "transparent",
  press: "rgb(28 28 28 / 0.07)",
  "scrim-soft": "rgb(0 0 0 / 0.3)",
  "scrim-medium": "rgb(0 0 0 / 0.4)",
  "scrim-strong": "rgb(0 0 0 / 0.5)",
  "scrim-heavy": "rgb(0 0 0 / 0.7)",
} as const;

/** The class colours as values, in the light scheme. */
export const WEB_COLORS = { ...resolveAliases(ALIASES, "light"), ...FIXED };
export const SERIES_DARK = resolveAliases(SERIES, "dark");

const colorFrom = (variable: string) => `rgb(var(--${variable}))`;

/** A group's "DEFAULT" is the bare name; its other entries follow after a dash. */
const aliasColors = (table: AliasTable, prefix = ""): [string, string][] =>
  Object.entries(table).flatMap(([alias, target]) => {
    const name = alias === "DEFAULT" ? prefix : prefix ? `${prefix}-${alias}` : alias;
    return typeof target === "string" ? [[name, colorFrom(`t-${target}`)]] : aliasColors(target, name);
  });

const WITHOUT_CLASS: readonly SemanticName[] = ["brand-mark", "muscle-silhouette", "rested-grey", "water"];

const colors: Readonly<Record<string, string>> = Object.fromEntries([
  ...aliasColors(ALIASES),
  ...Object.entries(FIXED),
  ...Object.keys(NATIVE_THEMED.light).map((key) => [key, colorFrom(`n-${key}`)]),
  ...SEMANTIC_NAMES.filter((name) => !WITHOUT_CLASS.includes(name)).map((name) => [
    name,
    colorFrom(`t-${name}`),
  ]),
  ...LETTER_COLORS.map((name) => [`${name}-letters`, colorFrom(`letters-${name}`)]),
  ...Object.keys(APP_PALETTE.light).map((key) => [`m-${key}`, colorFrom(`m-${key}`)]),
  ...HUE_KEYS.flatMap((hue) =>
    Object.keys(METRIC_LIGHT[hue]).map((part) => [
      `metric-${hue}-${part}`,
      colorFrom(`metric-${hue}-${part}`),
    ]),
  ),
]);

const points = (keys: readonly (string | number)[], radius: number) => keys.map((key) => [key, radius]);

const borderRadius: Readonly<Record<string, number>> = Object.fromEntries([
  ["none", 0],
  ...[3, 4, 5, 6].map((radius) => [radius, radius]),
  ...points(["sm", "tag", "check", "input", 7, 8, 9, 10], 8),
  ...points(["md", "tile", "cta", "button", 11, 12, 13, 14], 12),
  ...points(["lg", "hero", "card", "card-web", "fab", "sheet", 16, 18, 20, 22, 24, 26, 28, 30, 32], 20),
  ...points(["full", 42, 52], 9999),
]);

const SMALLEST_TEXT = 8;
const LARGEST_TEXT = 48;
const everyTextSize = Array.from(
  { length: LARGEST_TEXT - SMALLEST_TEXT + 1 },
  (_, step) => SMALLEST_TEXT + step,
);

/**
 * The scales behind the style classes. `node scripts/theme.mjs` writes them into theme.css.
 * Lengths are points; margins, gaps and sizes take any number, so they need no scale.
 */
export const classTheme = {
  colors,
  fontSize: [...everyTextSize, 52, 56, 64],
  borderRadius,
  fontFamily: {
    sans: LATIN_FONT_BY_WEIGHT[400],
    light: LATIN_FONT_BY_WEIGHT[400],
    normal: LATIN_FONT_BY_WEIGHT[400],
    medium: LATIN_FONT_BY_WEIGHT[500],
    semibold: LATIN_FONT_BY_WEIGHT[600],
    bold: LATIN_FONT_BY_WEIGHT[600],
    extrabold: LATIN_FONT_BY_WEIGHT[600],
    arabic: ARABIC_FONT_BY_WEIGHT[400],
    wordmark: WORDMARK_FONT_BY_WEIGHT[600],
  },
  letterSpacing: {
    tightest: "-0.03em",
    tighter: "-0.02em",
    tight: "-0.01em",
    normal: "0em",
    wide2: "0.02em",
    wide4: "0.04em",
    wide6: "0.06em",
    wide8: "0.08em",
    wide10: "0.1em",
    wide16: "0.16em",
  },
  borderWidth: { "1.5": 1.5, "6": 6 },
} as const;
