import type { ComponentType } from "react";
import type { StyleProp, ViewStyle } from "react-native";

export interface GlassMaterialProps {
  effect: "clear";
  colorScheme: "light" | "dark";
  /** Whether the glass answers to touches on what lies over it. */
  interactive: boolean;
  pointerEvents: "none";
  style: StyleProp<ViewStyle>;
}

/** The system's glass, to be laid under a card. Neither Android nor browsers have one. */
export const GlassMaterial: ComponentType<GlassMaterialProps> | null = null;

export const offersGlass: boolean = GlassMaterial !== null;
