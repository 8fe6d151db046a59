import { numberFormatFor } from "@/domain/formatters";
import { numberOrZero, roundTo } from "@/domain/numbers";

/** The geometry of one ring, which starts at the top. */
export interface RingShape {
  path: string;
  radius: number;
  centerX: number;
  centerY: number;
  /** -1 runs counterclockwise. */
  direction: 1 | -1;
  /** The angle of one lap, in radians. */
  sweep: number;
  width: number;
  shadowRadius: number;
  /** How far the head's shadow lies ahead of it, along the ring. */
  shadowLead: number;
  /** The least overflow that is shown as a second lap. */
  leastOverflow: number;
}

/** A lap that is drawn whole would lose its beginning. */
const LONGEST_LAP = 0.999;
const LEAST_FILL = 0.005;
const LEAST_HEAD = 0.01;
export const MOST_LAPS = 2;

export const lapLength = ({ radius, sweep }: RingShape): number => radius * sweep;

/** How much of a lap's length isn't drawn, for `strokeDashoffset`. */
export const undrawn = (length: number, filled: number): number => {
  "worklet";
  return length * (1 - Math.min(Math.max(filled, 0), LONGEST_LAP));
};

export const showsFill = (filled: number): boolean => {
  "worklet";
  return filled > LEAST_FILL;
};

/** The position of a ring's head, or of a point that is `ahead` of it; null while the ring is empty. */
export function headPlace(shape: RingShape, filled: number, ahead = 0): { x: number; y: number } | null {
  "worklet";
  if (filled <= LEAST_HEAD) return null;
  const onLap = filled > 1 ? filled - 1 : filled;
  const angle = onLap * shape.sweep - Math.PI / 2 + ahead / shape.radius;
  return {
    x: shape.centerX + shape.direction * shape.radius * Math.cos(angle),
    y: shape.centerY + shape.radius * Math.sin(angle),
  };
}

/** How full a ring is; 1 is the goal, and there is no upper end. */
export const shareOfGoal = (eaten: number, target: number): number =>
  target > 0 && eaten > 0 ? eaten / target : 0;

/** Figures on rings have the same format in every language. For screen readers they are localised. */
export const ringFigure = (value: unknown, language = "en-US"): string =>
  numberFormatFor(language).format(roundTo(numberOrZero(value)));
