import { isRtlLayout } from "../text/layout-direction";

/** In right-to-left layout, browsers count from the right edge: 0 there, and negative to the left. */
export const scrollOffsetFor = (fromLeft: number, farthest: number): number =>
  isRtlLayout ? fromLeft - farthest : fromLeft;
