import type { WeightPoint } from "@/domain/health/week";
import type { Place } from "@/ui/charts/chart-path";

export const CHART_HEIGHT = 58;
export const SIDE_PADDING = 8;

/** Null on a day without a value. */
export type DayValue = number | null;
export type TrendPoint = WeightPoint;

const STUB_HEIGHT = 6;
const WIDEST_BAR = 22;
const BAR_SHARE = 0.66;

/** Where the middle of a day's slot lies. */
export const slotCentre = (index: number, count: number, width: number): number =>
  (width / count) * (index + 0.5);

export interface Bar {
  x: number;
  height: number;
  look: "value" | "belowGoal" | "stub" | "empty";
}

/** The bars of a week, and the height of its goal line where one shows. */
export function barsOf(
  values: readonly DayValue[],
  { goal, binary, width }: { goal: number | null; binary: boolean; width: number },
): { barWidth: number; bars: Bar[]; goalY: number | null } {
  const positive = values.filter((value) => value !== null && value > 0) as number[];
  const top = Math.max(goal ?? 0, ...positive, 1);
  const barWidth = Math.min(WIDEST_BAR, (width / values.length) * BAR_SHARE);
  const shape = (value: DayValue): Omit<Bar, "x"> => {
    const isPositive = value !== null && value > 0;
    if (binary) return { height: CHART_HEIGHT, look: isPositive ? "value" : "empty" };
    if (!isPositive) return { height: STUB_HEIGHT, look: "stub" };
    // The smallest value is still a round dot.
    const height = Math.max(barWidth, (value / top) * CHART_HEIGHT);
    return { height, look: goal && value < goal ? "belowGoal" : "value" };
  };
  return {
    barWidth,
    bars: values.map((value, index) => ({
      ...shape(value),
      x: slotCentre(index, values.length, width) - barWidth / 2,
    })),
    goalY: goal && positive.length > 0 ? CHART_HEIGHT - (goal / top) * CHART_HEIGHT : null,
  };
}

/** From the lowest value near the ground to the highest near the top; equal ones lie in the middle. */
function heightsFor(values: readonly number[]): (value: number) => number {
  const least = Math.min(...values);
  const range = Math.max(...values) - least;
  return (value) => (range === 0 ? CHART_HEIGHT / 2 : 50 - ((value - least) / range) * 42);
}

export interface DayPlace extends Place {
  day: number;
}

export function weekPlaces(values: readonly DayValue[], width: number): DayPlace[] {
  const heightOf = heightsFor(values.filter((value) => value !== null));
  return values.flatMap((value, day) =>
    value === null ? [] : [{ day, x: slotCentre(day, values.length, width), y: heightOf(value) }],
  );
}

export function trendPlaces(points: readonly TrendPoint[], width: number): Place[] {
  const heightOf = heightsFor(points.map(({ value }) => value));
  const start = points[0]?.time ?? 0;
  const span = (points.at(-1)?.time ?? 0) - start || 1;
  return points.map(({ time, value }) => ({
    x: points.length === 1 ? width / 2 : SIDE_PADDING + ((time - start) / span) * (width - 2 * SIDE_PADDING),
    y: heightOf(value),
  }));
}

/** The length of the line through all places, at least 1. */
export const lengthOf = (places: readonly Place[]): number =>
  Math.max(
    1,
    places.reduce((length, { x, y }, index) => {
      const before = places[index - 1];
      return before ? length + Math.hypot(x - before.x, y - before.y) : length;
    }, 0),
  );
