import type { Macros } from "@/domain/nutrition/records";

/** A colour for light backgrounds and one for dark; rings are a gradient between them. */
export interface ShinyColor {
  deep: string;
  bright: string;
}

export const RING_KEYS = ["calories", "protein", "carbs", "fat"] as const satisfies readonly (keyof Macros)[];
export type RingKey = (typeof RING_KEYS)[number];

export const SHINY_RING_COLORS: Readonly<Record<RingKey, ShinyColor>> = {
  calories: { deep: "#00B4E6", bright: "#5CF4FF" },
  protein: { deep: "#E5132B", bright: "#FF6A5C" },
  carbs: { deep: "#F59E0B", bright: "#FFE15C" },
  fat: { deep: "#8E949B", bright: "#F2F4F7" },
};
