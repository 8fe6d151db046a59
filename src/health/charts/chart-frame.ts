import { useState } from "react";
import type { LayoutChangeEvent } from "react-native";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";

export const CHART_HEIGHT = 58;
export const SIDE = 8;

/** The measured width of a chart's box; 0 until it is known. */
export function useChartWidth() {
  const [width, setWidth] = useState(0);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => setWidth(Math.round(nativeEvent.layout.width));
  return { width, onLayout };
}

/** The quiet colours of the week charts. */
export function useMutedInk() {
  const isDark = useIsDark();
  return {
    track: semanticColor("surface-2", isDark),
    stub: semanticColor("border", isDark),
    goal: semanticColor("ink-3", isDark),
    dotFill: semanticColor("surface", isDark),
    belowGoalOpacity: isDark ? 0.75 : 0.55,
  };
}

export interface ChartPoint {
  x: number;
  y: number;
}

const LOWEST = 50;
const REACH = 42;

/** How high each value lies between the lowest and the highest; in the middle when they are all equal. */
export function heightsOf(values: readonly number[]): number[] {
  const low = Math.min(...values);
  const span = Math.max(...values) - low;
  return values.map((value) => (span === 0 ? CHART_HEIGHT / 2 : LOWEST - ((value - low) / span) * REACH));
}

export const pathThrough = (points: readonly ChartPoint[]): string =>
  points.map(({ x, y }, index) => `${index === 0 ? "M" : "L"}${x.toFixed(1)} ${y.toFixed(1)}`).join(" ");

export const lengthOf = (points: readonly ChartPoint[]): number =>
  Math.max(
    1,
    points.reduce((sum, { x, y }, index) => {
      const before = points[index - 1];
      return before ? sum + Math.hypot(x - before.x, y - before.y) : sum;
    }, 0),
  );
