/** The side of the square that the gauge is drawn in. */
export const GAUGE_SIDE = 160;
export const TICKS = 24;

const CENTRE = GAUGE_SIDE / 2;
const OUTER = 74;
const FIRST_ANGLE = -215;
const ARC = 250;

const pointAt = (degrees: number, radius: number) => {
  const angle = (degrees * Math.PI) / 180;
  return [CENTRE + radius * Math.cos(angle), CENTRE + radius * Math.sin(angle)] as const;
};

/** The ends of a tick. They run clockwise, from eight o'clock over noon to four. */
export function tickLine(index: number, length: number) {
  const degrees = FIRST_ANGLE + (index * ARC) / (TICKS - 1);
  const [x1, y1] = pointAt(degrees, OUTER - length);
  const [x2, y2] = pointAt(degrees, OUTER);
  return { x1, y1, x2, y2 };
}

/** The number of filled ticks for a ratio; `progress` is that of the opening animation. */
export const filledTicks = (ratio: unknown, progress = 1): number =>
  typeof ratio === "number" && ratio > 0 && Number.isFinite(ratio)
    ? Math.round(Math.min(1, ratio) * progress * TICKS)
    : 0;
