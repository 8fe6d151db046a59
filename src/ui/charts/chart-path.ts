/** Where something lies in a drawing, in points from its upper left corner. */
export interface Place {
  readonly x: number;
  readonly y: number;
}

const short = (value: number) => Math.round(value * 100) / 100;
const pair = ({ x, y }: Place) => `${short(x)} ${short(y)}`;

/** Straight from point to point. A single one becomes a dot, through the line's round ends. */
export const linePath = (places: readonly Place[]): string =>
  places.length === 0 ? "" : `M${places.map(pair).join("L")}${places.length === 1 ? "h0" : ""}`;

/** The area between the line and the ground. */
export function areaPath(places: readonly Place[], ground: number): string {
  const [first] = places;
  const last = places.at(-1);
  if (!first || !last) return "";
  return `${linePath(places)}L${pair({ x: last.x, y: ground })}L${pair({ x: first.x, y: ground })}Z`;
}

/** Circles about all the points, in one path. */
export const circlesPath = (places: readonly Place[], radius: number): string =>
  places
    .map(
      ({ x, y }) =>
        `M${pair({ x: x - radius, y })}a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0Z`,
    )
    .join("");
