import { clamp } from "@/domain/numbers";

export const DIAL_SIZE = 230;
export const CENTRE = DIAL_SIZE / 2;
export const RADIUS = 100;

/** How much of the ring a value fills. */
export const dialFraction = (value: number, maximum: number): number =>
  maximum > 0 ? clamp(value / maximum, 0, 1) : 0;

/** The place on the ring, clockwise from the top. */
export function dialPoint(fraction: number) {
  const angle = 2 * Math.PI * fraction - Math.PI / 2;
  return { x: CENTRE + RADIUS * Math.cos(angle), y: CENTRE + RADIUS * Math.sin(angle) };
}

/** The filled part of the ring, or null for none. */
export function dialArc(fraction: number): string | null {
  if (fraction <= 0) return null;
  const arc = (x: number, y: number, isLarge: boolean) =>
    `A${RADIUS} ${RADIUS} 0 ${isLarge ? 1 : 0} 1 ${x} ${y}`;
  const top = CENTRE - RADIUS;
  // An arc that ends where it begins would not be drawn at all.
  if (fraction >= 1)
    return `M${CENTRE} ${top}${arc(CENTRE, CENTRE + RADIUS, false)}${arc(CENTRE, top, false)}`;
  const { x, y } = dialPoint(fraction);
  return `M${CENTRE} ${top}${arc(x, y, fraction > 0.5)}`;
}

interface Dial {
  value: number;
  maximum: number;
  step: number;
}

/** The value for a touch at this point of the dial. */
export function dialValueAt(touch: { x: number; y: number }, { value, maximum, step }: Dial): number {
  const turn = (Math.atan2(touch.y - CENTRE, touch.x - CENTRE) / (2 * Math.PI) + 1.25) % 1;
  const before = dialFraction(value, maximum);
  // Doesn't wrap around at twelve o'clock, but stays at the minimum or maximum.
  const fraction = before > 0.75 && turn < 0.25 ? 1 : before < 0.25 && turn > 0.75 ? 0 : turn;
  return clamp(Math.round((fraction * maximum) / step) * step, 0, maximum);
}
