// The brand mark: two eyes above a grin, on a 100 by 100 square. Its moving forms in the splash and on the
// tab bar's button start from these values, as do the app icon and the mascot.

export type MarkPoint = readonly [x: number, y: number];

/** Start, two control points, joint, two control points, end: down the right side, along the bottom, up left. */
export const MARK_GRIN_POINTS: readonly MarkPoint[] = [
  [79, 42],
  [79, 70],
  [67, 81],
  [50, 81],
  [33, 81],
  [21, 73],
  [21, 60],
];

export const MARK_STROKE_WIDTH = 13;

/** A dash of this length covers the whole grin (it is 92 long). */
export const MARK_STROKE_LENGTH = 110;

/** The grin ends at this height and stretches about it. */
export const GRIN_ORIGIN_Y = 60;

export const MARK_DOT_RADIUS = 6;
export const MARK_LEFT_EYE: MarkPoint = [38, 25];
export const MARK_RIGHT_EYE: MarkPoint = [62, 25];

/** The grin's path through seven points. Also runs on the UI thread, once per frame. */
export const markPath = (points: readonly MarkPoint[]): string => {
  "worklet";
  const [start, ...rest] = points.map(([x, y]) => `${x} ${y}`);
  return `M${start}C${rest.slice(0, 3).join(" ")}C${rest.slice(3).join(" ")}`;
};
