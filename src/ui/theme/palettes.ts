import {
  inBothSchemes,
  type ResolvedAliases,
  resolveAliases,
  type Scheme,
  SEMANTIC_COLORS,
  schemeOf,
} from "./tokens";

const STAFF_ALIASES = {
  bg: "bg",
  paper: "surface",
  text: "ink",
  muted: "ink-2",
  faint: "ink-3",
  divider: "border",
  action: "surface-2",
  selected: "brand-tint",
} as const;

const APP_ALIASES = {
  bg: "bg",
  paper: "surface",
  text: "ink",
  muted: "ink-2",
  faint: "ink-3",
  divider: "border",
  primary: "brand",
  "primary-dark": "brand-hover",
  "primary-light": "brand-tint",
  "primary-text": "brand-text",
  "on-primary": "on-brand",
  secondary: "surface-2",
  "on-secondary": "ink",
  error: "danger",
  "on-error": "on-brand",
  info: "ink-2",
  action: "surface-2",
  selected: "brand-tint",
  disabled: "ink-3",
} as const;

export type AppPalette = ResolvedAliases<typeof APP_ALIASES>;
export type StaffPaletteKey = keyof typeof STAFF_ALIASES;

export const APP_PALETTE: Readonly<Record<Scheme, AppPalette>> = {
  light: resolveAliases(APP_ALIASES, "light"),
  // The dark scheme's red is too bright for white letters.
  dark: { ...resolveAliases(APP_ALIASES, "dark"), "on-error": SEMANTIC_COLORS.dark.bg },
};

export const STAFF_LIGHT_PALETTE = resolveAliases(STAFF_ALIASES, "light");
export const STAFF_PALETTE_KEYS = Object.keys(STAFF_ALIASES) as StaffPaletteKey[];

export const NATIVE_THEMED = inBothSchemes({
  "surface-page": "bg",
  "surface-card": "surface",
  "surface-raised": "surface-2",
  "surface-tonal": "brand-tint",
  field: "ink-3",
  separator: "border",
  "ink-secondary": "ink-2",
  "ink-placeholder": "ink-3",
  chevron: "ink-3",
  "chip-selected": "brand-tint",
  "chip-selected-ink": "brand-text",
  "on-tonal": "brand-text",
  "notice-success": "surface-2",
  "notice-success-border": "success",
  "notice-success-ink": "ink",
  "notice-info": "surface-2",
  "notice-info-border": "border",
  "notice-info-ink": "ink",
  "notice-warning": "surface-2",
  "notice-warning-border": "warning",
  "notice-warning-ink": "ink",
  "notice-error": "brand-tint",
  "notice-error-border": "danger",
  "notice-error-ink": "danger",
});

export const WEB_THEMED = inBothSchemes({
  canvas: "bg",
  surface: "surface",
  ink: "ink",
  "ink-muted": "ink-2",
  "ink-faint": "ink-3",
  line: "border",
  "line-strong": "border",
  skeleton: "surface-2",
  "skeleton-sheen": "surface",
});

// The names say what a figure's colours stand for, not how they look: "mint" is what stands out (activity, protein), in
// the brand's red; "peach" comes second (food, carbs); "blue" (water), "lilac" (weight, fat) and "green" (messages) are
// quiet, and share one grey.
const HUES = inBothSchemes({
  mint: { main: "brand-tint", ink: "brand-text", fill: "brand" },
  peach: { main: "surface-2", ink: "ink", fill: "recovery-partial" },
  blue: { main: "surface-2", ink: "ink", fill: "ink-2" },
  lilac: { main: "surface-2", ink: "ink", fill: "ink-2" },
  green: { main: "surface-2", ink: "ink", fill: "ink-2" },
  neutral: { main: "surface", ink: "ink", fill: "surface-2" },
  red: { main: "brand-tint", ink: "danger", fill: "danger" },
  dark: { main: "surface-2", ink: "ink", fill: "ink-3" },
});

export type MetricHue = keyof typeof HUES.light;
export type MetricPalette = (typeof HUES.light)[MetricHue];
export const HUE_KEYS = Object.keys(HUES.light) as MetricHue[];
export const METRIC_LIGHT = HUES.light;
export const METRIC_DARK = HUES.dark;

export type MacroKind = "protein" | "carbs" | "fat";
export const MACRO_HUE_NAMES: Readonly<Record<MacroKind, MetricHue>> = {
  protein: "mint",
  carbs: "peach",
  fat: "lilac",
};
export const MACRO_INK = inBothSchemes({ protein: "brand", carbs: "recovery-partial", fat: "ink-2" });

const CHART = inBothSchemes({ calories: "brand", track: "surface-2" });
export type ChartColors = typeof CHART.light;

const RECOVERY_COLORS = inBothSchemes({
  fresh: "recovery-rested",
  moderate: "recovery-partial",
  fatigued: "recovery-recovering",
  idle: "muscle-base",
});
// Ready for use: no screen needs it yet.
export const RECOVERY = RECOVERY_COLORS.light;

const STATUS = inBothSchemes({
  amber: { color: "ink", background: "surface-2", accent: "warning" },
  green: { color: "ink", background: "surface-2", accent: "success" },
  red: { color: "danger", background: "brand-tint", accent: "danger" },
  neutral: { color: "ink-2", background: "surface-2", accent: "ink-3" },
  blue: { color: "ink", background: "surface-2", accent: "ink-2" },
  lime: { color: "brand-text", background: "brand-tint", accent: "brand" },
});
// Ready for use: no screen needs it yet.
export const STATUS_TONES = STATUS.light;

const SESSION = inBothSchemes({
  online: { background: "surface-2", color: "ink", accent: "ink-2" },
  in_person: { background: "brand-tint", color: "brand-text", accent: "brand" },
  consultation: { background: "surface-2", color: "ink", accent: "success" },
  follow_up: { background: "surface-2", color: "ink", accent: "recovery-partial" },
});
// Ready for use: no screen needs it yet.
export const SESSION_TONES = SESSION.light;

const CANCELLED_SESSION = inBothSchemes({ background: "surface-2", color: "ink-3", accent: "border" });
// Ready for use: no screen needs it yet.
export const CANCELLED_SESSION_TONE = CANCELLED_SESSION.light;

const SCHEDULE = inBothSchemes({
  online: { background: "surface-2", border: "ink-2", text: "ink" },
  in_person: { background: "brand-tint", border: "brand", text: "brand-text" },
  consultation: { background: "surface-2", border: "success", text: "ink" },
  follow_up: { background: "surface-2", border: "recovery-partial", text: "ink" },
});
// Ready for use: no screen needs it yet.
export const SCHEDULE_TYPE_COLORS = SCHEDULE.light;

const ROSTER = inBothSchemes({ attention: "warning", onTrack: "success", inactive: "ink-3" });
// Ready for use: no screen needs it yet.
export const ROSTER_COLORS = ROSTER.light;

const SLEEP_STAGES = inBothSchemes({
  awake: "recovery-partial",
  rem: "brand",
  core: "ink-2",
  asleep: "ink-2",
  deep: "ink",
});
// Ready for use: no screen needs it yet.
export const SLEEP_STAGE_COLORS = SLEEP_STAGES.light;

export const appPalette = (isDark = false): AppPalette => APP_PALETTE[schemeOf(isDark)];

/** The colours of a metric's hue; one that doesn't exist counts as neutral. */
export function metricPalette(hue: string, isDark = false): MetricPalette {
  const hues = HUES[schemeOf(isDark)];
  return Object.hasOwn(hues, hue) ? hues[hue as MetricHue] : hues.neutral;
}

const isMacro = (kind: string): kind is MacroKind => Object.hasOwn(MACRO_HUE_NAMES, kind);

export function macroPalette(kind: string, isDark = false): MetricPalette {
  if (!isMacro(kind)) return metricPalette("neutral", isDark);
  const ink = MACRO_INK[schemeOf(isDark)][kind];
  return { ...metricPalette(MACRO_HUE_NAMES[kind], isDark), ink, fill: ink };
}

export const chartColors = (isDark = false): ChartColors => CHART[schemeOf(isDark)];
export const recoveryColors = (isDark = false) => RECOVERY_COLORS[schemeOf(isDark)];
export const statusTones = (isDark = false) => STATUS[schemeOf(isDark)];
export const sessionTones = (isDark = false) => SESSION[schemeOf(isDark)];
export const cancelledSessionTone = (isDark = false) => CANCELLED_SESSION[schemeOf(isDark)];
export const scheduleTypeColors = (isDark = false) => SCHEDULE[schemeOf(isDark)];
export const rosterColors = (isDark = false) => ROSTER[schemeOf(isDark)];
// Ready for use: no screen needs it yet.
export const sleepStageColors = (isDark = false) => SLEEP_STAGES[schemeOf(isDark)];

/** For scrims and camera overlays; the caller adds the opacity. */
export const SCRIM_COLOR = "#000000";
export const CARD_RADIUS = 20;
export const ELEVATION_SHADOW = {
  light: { color: SEMANTIC_COLORS.light.ink, opacity: 0.12, offsetY: 8, blur: 24 },
  dark: { color: "#000000", opacity: 0.5, offsetY: 8, blur: 24 },
} as const;
export const SWITCH_TRACK_OFF: Readonly<Record<Scheme, string>> = {
  light: SEMANTIC_COLORS.light["ink-3"],
  dark: SEMANTIC_COLORS.dark["ink-3"],
};
export const CONFETTI_COLORS: readonly string[] = (
  ["brand", "recovery-partial", "brand-tint", "recovery-rested", "ink-3"] as const
).map((name) => SEMANTIC_COLORS.light[name]);
export const THUMBNAIL_PLACEHOLDER = SEMANTIC_COLORS.dark["surface-2"];
export const VIDEO_BACKDROP = SEMANTIC_COLORS.dark.bg;
export const RESTING_MUSCLE_FILL = SEMANTIC_COLORS.light["muscle-base"];
export const IOS_HEALTH_PINK = SEMANTIC_COLORS.light.brand;
// Ready for use: no screen needs it yet.
export const IOS_HEALTH_PINK_LIGHT = SEMANTIC_COLORS.light.brand;
// Ready for use: no screen needs it yet.
export const BRAND = resolveAliases(
  {
    primary: "brand",
    primaryDeep: "brand-hover",
    primaryTintLight: "brand-tint",
    primaryDark: "brand-hover",
    primaryText: "brand-text",
    onPrimary: "on-brand",
    secondary: "brand-tint",
    secondaryDark: "brand-hover",
    error: "danger",
    info: "ink-2",
  },
  "light",
);
