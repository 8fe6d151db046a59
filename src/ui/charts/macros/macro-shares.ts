/** What an amount of food holds: kilocalories, and grams of the three macros. */
export interface MacroAmounts {
  calories?: unknown;
  protein?: unknown;
  carbs?: unknown;
  fat?: unknown;
}

/** Where the calories come from, in whole percent. They need not sum to 100. */
export interface MacroShares {
  carbsPercent?: number;
  fatPercent?: number;
  proteinPercent?: number;
}

export type MacroKey = "carbs" | "fat" | "protein";

/** The order around the ring, and in the rows beside it. */
export const RING_ORDER = ["carbs", "fat", "protein"] as const;
export const LINE_ORDER = ["protein", "carbs", "fat"] as const;

export const shareOf = (shares: MacroShares, key: MacroKey): number =>
  Math.max(0, Number(shares[`${key}Percent`]) || 0);

export interface RingSegment {
  key: MacroKey;
  length: number;
  /** In degrees, clockwise from the top. */
  start: number;
}

const BETWEEN_CAPS = 6;
const SHORTEST = 0.5;

/** The arcs of the ring. Where there are several, each is cut by a gap that its round ends fill in part. */
export function ringSegmentsFor(shares: MacroShares, circumference: number, strokeWidth: number) {
  const several = RING_ORDER.filter((key) => shareOf(shares, key) > 0).length > 1;
  const gap = several ? strokeWidth + BETWEEN_CAPS : 0;
  let from = 0;
  const segments = RING_ORDER.map((key): RingSegment => {
    const arc = (shareOf(shares, key) / 100) * circumference;
    const start = ((from + (arc > 0 ? gap / 2 : 0)) / circumference) * 360;
    from += arc;
    return { key, start, length: arc > 0 ? Math.max(SHORTEST, arc - gap) : 0 };
  });
  return { segments, linecap: several ? "round" : "butt" } as const;
}
