import type { MetricHue } from "../theme/palettes";

interface HueClasses {
  tint: string;
  fill: string;
  ink: string;
}

// Written out in full: the stylesheet is generated from the class names in the source.
const HUES: Readonly<Record<MetricHue, HueClasses>> = {
  mint: { tint: "bg-metric-mint-main", fill: "bg-metric-mint-fill", ink: "text-metric-mint-ink" },
  peach: { tint: "bg-metric-peach-main", fill: "bg-metric-peach-fill", ink: "text-metric-peach-ink" },
  blue: { tint: "bg-metric-blue-main", fill: "bg-metric-blue-fill", ink: "text-metric-blue-ink" },
  lilac: { tint: "bg-metric-lilac-main", fill: "bg-metric-lilac-fill", ink: "text-metric-lilac-ink" },
  green: { tint: "bg-metric-green-main", fill: "bg-metric-green-fill", ink: "text-metric-green-ink" },
  neutral: { tint: "bg-metric-neutral-main", fill: "bg-metric-neutral-fill", ink: "text-metric-neutral-ink" },
  red: { tint: "bg-metric-red-main", fill: "bg-metric-red-fill", ink: "text-metric-red-ink" },
  dark: { tint: "bg-metric-dark-main", fill: "bg-metric-dark-fill", ink: "text-metric-dark-ink" },
};

/** The classes of a metric's hue; an unknown one is neutral. */
export const metricHueClasses = (hue: string): HueClasses =>
  Object.hasOwn(HUES, hue) ? HUES[hue as MetricHue] : HUES.neutral;
