import type { RingShape } from "./ring-shape";

/** The coordinate space of the gauge, which can be shown at any size. */
export const HALF_RING_GAUGE_WIDTH = 164;
export const HALF_RING_GAUGE_HEIGHT = 300;
const CENTER_Y = 150;
const WIDTH = 26;
const EDGE = 14;

const ICON_SIZE = 16;
/** The length of arc from the top to the icon. */
const ICON_OFFSET = 11;

/** The ring with this index, the outermost first. */
export function halfRingShape(index: number, isMirrored: boolean): RingShape {
  const radius = 137 - 30 * index;
  const centerX = isMirrored ? HALF_RING_GAUGE_WIDTH - EDGE : EDGE;
  const turn = isMirrored ? 0 : 1;
  return {
    path: `M ${centerX} ${CENTER_Y - radius} A ${radius} ${radius} 0 0 ${turn} ${centerX} ${CENTER_Y + radius}`,
    radius,
    centerX,
    centerY: CENTER_Y,
    direction: isMirrored ? -1 : 1,
    sweep: Math.PI,
    width: WIDTH,
    shadowRadius: 16.12,
    shadowLead: 8.32,
    leastOverflow: 0.0025,
  };
}

/** The upper quarter of a ring for its label, which reads from left to right on either side. */
export function quarterPath({ radius, centerX, direction }: RingShape, inset: number): string {
  const r = radius - inset;
  const top = `${centerX} ${CENTER_Y - r}`;
  const side = `${centerX + direction * r} ${CENTER_Y}`;
  return direction === 1 ? `M ${top} A ${r} ${r} 0 0 1 ${side}` : `M ${side} A ${r} ${r} 0 0 1 ${top}`;
}

/** The box of a ring's picture, in a gauge shown at that scale. */
export function halfRingIconBox({ radius, centerX, direction }: RingShape, scale: number) {
  const angle = ICON_OFFSET / radius;
  const x = centerX + direction * radius * Math.sin(angle);
  const y = CENTER_Y - radius * Math.cos(angle);
  return {
    size: ICON_SIZE * scale,
    left: (x - ICON_SIZE / 2) * scale,
    top: (y - ICON_SIZE / 2) * scale,
  };
}
