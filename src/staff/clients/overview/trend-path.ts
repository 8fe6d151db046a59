/** The height of what is drawn on a figure's tile. */
export const TREND_HEIGHT = 36;

const EDGE = 6;

const short = (value: number) => Math.round(value * 100) / 100;

/** The SVG path of a smooth line through the values. The scale begins at zero or at the lowest value. */
export function trendPath(values: readonly number[], width: number, isZeroBased: boolean): string {
  const least = isZeroBased ? 0 : Math.min(...values);
  const range = Math.max(...values) - least || 1;
  const places = values.map((value, index) => ({
    x: short((index / (values.length - 1)) * width),
    y: short(EDGE + (1 - (value - least) / range) * (TREND_HEIGHT - 2 * EDGE)),
  }));
  return places
    .map(({ x, y }, index) => {
      const before = places[index - 1];
      if (!before) return `M${x} ${y}`;
      const middle = short((before.x + x) / 2);
      return `C${middle} ${before.y} ${middle} ${y} ${x} ${y}`;
    })
    .join("");
}
