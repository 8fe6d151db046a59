import type { ViewStyle } from "react-native";
import { ELEVATION_SHADOW } from "./theme/palettes";

export interface ShadowShape {
  /** "#" and six digits. */
  color: string;
  offsetY: number;
  blur: number;
  opacity: number;
}

/** A shadow that falls straight down. */
export function shadow({ color, offsetY, blur, opacity }: ShadowShape): ViewStyle {
  const alpha = Math.round(opacity * 255)
    .toString(16)
    .padStart(2, "0");
  return { boxShadow: `0px ${offsetY}px ${blur}px ${color}${alpha}` };
}

const NONE: ViewStyle = {};
const LIFTED = shadow(ELEVATION_SHADOW.light);
const LIFTED_IN_THE_DARK = shadow(ELEVATION_SHADOW.dark);

/** The elevation of each kind of surface. Both schemes use the light one's shadows. */
export const SHADOWS = {
  none: NONE,
  card: NONE,
  slider: NONE,
  md: LIFTED,
  sheet: LIFTED,
  fab: LIFTED,
  pill: LIFTED,
} as const satisfies Record<string, ViewStyle>;

/** The shadow of overlays, which depends on the scheme. */
export const overlayShadow = (isDark: boolean): ViewStyle => (isDark ? LIFTED_IN_THE_DARK : SHADOWS.md);
