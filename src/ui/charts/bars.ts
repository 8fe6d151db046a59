import { type ChartValue, numberOf } from "./scale";

const LABEL_BAND = 18;
const VALUE_BAND = 14;
const LEAST_HEIGHT = 2;
export const VALUE_SIZE = 12;

export interface Slot {
  value: number;
  bar: { x: number; y: number; width: number; height: number };
  /** The middle, from the left edge. */
  center: number;
  /** The baseline of the value above the bar. */
  valueLine: number;
}

interface Frame {
  width: number;
  height: number;
  outlined: boolean;
  hasValueLine: boolean;
  rightToLeft: boolean;
}

const HALF_LABEL = 36;

/** The width that the labels can share. If bars are narrow, the outer labels are moved inwards. */
export const labelRoom = (count: number, width: number): number =>
  width - 2 * Math.max(0, HALF_LABEL - width / count / 2);

/** The position and size of each bar. The highest one takes the whole height. */
export function barsOf(
  values: readonly ChartValue[],
  { width, height, outlined, hasValueLine, rightToLeft }: Frame,
): Slot[] {
  const numbers = values.map((value) => numberOf(value) ?? 0);
  const room = width / numbers.length;
  const barWidth = Math.min(outlined ? 36 : 28, room * 0.6);
  const top = hasValueLine ? VALUE_BAND : 0;
  const plotHeight = height - LABEL_BAND - top;
  const highest = Math.max(1, ...numbers);
  const ground = top + plotHeight;
  return numbers.map((value, index) => {
    const center = ((rightToLeft ? numbers.length - 1 - index : index) + 0.5) * room;
    const exact = (value / highest) * plotHeight;
    const drawn = value > 0 ? Math.max(LEAST_HEIGHT, exact) : 0;
    return {
      value,
      bar: { x: center - barWidth / 2, y: ground - drawn, width: barWidth, height: drawn },
      center,
      valueLine: Math.max(VALUE_SIZE - 1, ground - exact - 4),
    };
  });
}
