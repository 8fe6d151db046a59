import { startedRightToLeft } from "./layout-direction";

/** Right to left, the browser counts back from the right edge: what lies there is at 0, the rest below it. */
export const scrollOffsetFor = (fromLeft: number, farthest: number): number =>
  startedRightToLeft ? fromLeft - farthest : fromLeft;
