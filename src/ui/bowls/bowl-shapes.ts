import { Easing } from "react-native-reanimated";

// The space in which a bowl is drawn.
export const BOWL_WIDTH = 100;
export const BOWL_HEIGHT = 90;

export const OUTLINE = "M79 42C79 70 67 81 50 81C33 81 21 73 21 60";
export const INTERIOR = `${OUTLINE}Z`;
export const EYES = [
  { cx: 38, cy: 25 },
  { cx: 62, cy: 25 },
] as const;
export const EYE_RADIUS = 5.5;
export const CLOSED_EYES = "M32 27q6 4 12 0M56 27q6 4 12 0";
export const ANGRY_BROWS = "M27 21L43 29M73 21L57 29";

const EMPTY_LEVEL = 76.4;
const FILL_HEIGHT = 48;
const WAVE = 6;
const DEPTH = 120;
const PIVOT = { x: 50, y: 60 };

const SLOSH_SECONDS = 3.6;
const SLOSH_DEGREES = 5;
const SLOSH_AHEAD = 0.4;
const SLOSHING = Easing.bezierFn(0.45, 0.05, 0.55, 0.95);
const BLINK_SECONDS = 4.5;
const BLINK_BEHIND = 0.65;
const PULSE_SECONDS = 2.4;
const PULSE_GAIN = 0.06;

/** The height of the liquid's surface in the drawing, for a bowl that is filled from 0 to 1. */
export const liquidLevel = (share: number): number =>
  EMPTY_LEVEL - FILL_HEIGHT * Math.min(1, Math.max(0, Number.isFinite(share) ? share : 0));

/** The progress of a repeated motion of this length, from 0 to 1. */
function phaseOf(seconds: number, length: number): number {
  "worklet";
  return (((seconds % length) + length) % length) / length;
}

/** The liquid, tilted about the middle of the bowl. */
export function liquidPath(level: number, degrees: number): string {
  "worklet";
  const angle = (degrees * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const at = (x: number, y: number) => {
    const [dx, dy] = [x - PIVOT.x, y - PIVOT.y];
    return `${PIVOT.x + dx * cos - dy * sin} ${PIVOT.y + dx * sin + dy * cos}`;
  };
  const wave = (up: number, down: number, end: number) =>
    `C${at(up, level - WAVE)} ${at(down, level + WAVE)} ${at(end, level)}`;
  const surface = `M${at(-40, level)}${wave(0, 30, 60)}${wave(90, 120, 150)}`;
  return `${surface}L${at(150, DEPTH)}L${at(-40, DEPTH)}Z`;
}

/** The tilt of a bowl's liquid; each bowl of a row is a little ahead of the one before. */
export function sloshAngle(seconds: number, index: number): number {
  "worklet";
  const phase = phaseOf(seconds + SLOSH_AHEAD * index, SLOSH_SECONDS);
  return phase < 0.5
    ? SLOSH_DEGREES * (2 * SLOSHING(2 * phase) - 1)
    : SLOSH_DEGREES * (1 - 2 * SLOSHING(2 * phase - 1));
}

/** How far open the eyes are. */
export function eyeOpening(seconds: number, index: number): number {
  "worklet";
  const phase = phaseOf(seconds - BLINK_BEHIND * index, BLINK_SECONDS);
  if (phase < 0.92) return 1;
  return phase < 0.96 ? 1 - (0.9 * (phase - 0.92)) / 0.04 : 0.1 + (0.9 * (phase - 0.96)) / 0.04;
}

export function pulseScale(seconds: number): number {
  "worklet";
  const phase = phaseOf(seconds, PULSE_SECONDS);
  return 1 + (PULSE_GAIN / 2) * (1 - Math.cos(2 * Math.PI * phase));
}
