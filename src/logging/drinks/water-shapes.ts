// The space in which the drop is drawn.
export const DROP_WIDTH = 200;
export const DROP_HEIGHT = 250;
/** The height of the water's surface in a full drop … */
const DROP_TOP = 6;
/** … and in an empty one. */
const DROP_BOTTOM = 244;
const WAVE_AMPLITUDE = 7;
const WAVE_SEGMENT_COUNT = 24;

export const DROP_OUTLINE = "M 100 6 C 100 6 188 112 188 160 A 88 88 0 0 1 12 160 C 12 112 100 6 100 6 Z";

/** The outline of one layer of water. `phase` and `phaseOffset` are parts of a wave's length. */
export function wavePath(level: number, phase: number, phaseOffset: number): string {
  "worklet";
  const filled = Math.min(1, Math.max(0, level));
  const surface = DROP_BOTTOM - (DROP_BOTTOM - DROP_TOP) * filled;
  const height = filled === 0 || filled === 1 ? 0 : WAVE_AMPLITUDE;
  let path = `M 0 ${DROP_HEIGHT} L 0 ${surface}`;
  for (let i = 0; i <= WAVE_SEGMENT_COUNT; i++) {
    const turn = i / WAVE_SEGMENT_COUNT + phase + phaseOffset;
    path += ` L ${(DROP_WIDTH / WAVE_SEGMENT_COUNT) * i} ${surface + Math.sin(2 * Math.PI * turn) * height}`;
  }
  return `${path} L ${DROP_WIDTH} ${DROP_HEIGHT} Z`;
}
