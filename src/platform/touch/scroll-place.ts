/** The offset that shows what lies this far from the left edge of a horizontal scroll view. */
export const scrollOffsetFor = (fromLeft: number, _farthest: number): number => fromLeft;
