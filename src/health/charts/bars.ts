import { CHART_HEIGHT } from "./chart-frame";

const WIDEST = 22;
const SHARE = 0.66;
const STUB_HEIGHT = 6;

export interface Bar {
  x: number;
  width: number;
  height: number;
  kind: "value" | "below-goal" | "stub" | "track";
}

interface BarChart {
  bars: Bar[];
  /** How high the goal's line lies; null when there is none. */
  goalY: number | null;
}

/** One bar a day. A small value still shows as a dot, and a day without one as a stub. */
export function barsOf(
  values: readonly (number | null)[],
  chartWidth: number,
  { goal, binary }: { goal: number | null; binary: boolean },
): BarChart {
  const positive = values.filter((value): value is number => value !== null && value > 0);
  const top = Math.max(goal ?? 0, 1, ...positive);
  const slot = chartWidth / values.length;
  const width = Math.min(WIDEST, slot * SHARE);
  const bars = values.map((value, index): Bar => {
    const place = { x: slot * (index + 0.5) - width / 2, width };
    const isPositive = value !== null && value > 0;
    if (binary) return { ...place, height: CHART_HEIGHT, kind: isPositive ? "value" : "track" };
    if (!isPositive) return { ...place, height: STUB_HEIGHT, kind: "stub" };
    return {
      ...place,
      height: Math.max(width, (value / top) * CHART_HEIGHT),
      kind: goal !== null && value < goal ? "below-goal" : "value",
    };
  });
  return { bars, goalY: goal && positive.length > 0 ? CHART_HEIGHT - (goal / top) * CHART_HEIGHT : null };
}
