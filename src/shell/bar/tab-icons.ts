import type { TABS_BASE } from "@/frame/shell-state";

export type BarTabId = (typeof TABS_BASE)[number]["id"];

interface Circle {
  cx: number;
  cy: number;
  r: number;
}

/** What an icon does when its tab is chosen: the values that it passes through, in equal steps. */
export interface IconMotion {
  /** In degrees. */
  rotate?: readonly number[];
  /** In points; negative is up. */
  translateY?: readonly number[];
  duration: number;
  easing: readonly [number, number, number, number];
}

export interface TabIcon {
  /** All lines as one path, on a square of 100 by 100. */
  strokes: string;
  motionOrigin: { x: number; y: number };
  dot?: Circle;
  motion?: IconMotion;
  inactiveHead?: Circle;
  activeHead?: Circle;
}

/** Runs a little past its end and comes back. */
export const OVERSHOOT = [0.34, 1.3, 0.64, 1] as const;

export const TAB_ICONS: Readonly<Record<BarTabId, TabIcon>> = {
  // A house that hops
  day: {
    strokes: "M12 50L50 15L88 50M24 52V79Q24 86 31 86H69Q76 86 76 79V52",
    dot: { cx: 50, cy: 62, r: 8 },
    motionOrigin: { x: 50, y: 52 },
    motion: { translateY: [-6, 2, 0], duration: 500, easing: OVERSHOOT },
  },
  // A kettlebell that swings from its handle
  train: {
    strokes: "M35 43C24 30 31 17 44 17H56C69 17 76 30 65 43M26 62A24 24 0 1 0 74 62A24 24 0 1 0 26 62",
    dot: { cx: 50, cy: 62, r: 8 },
    motionOrigin: { x: 50, y: 20 },
    motion: { rotate: [-14, 11, -5, 2, 0], duration: 900, easing: [0.3, 0.7, 0.3, 1] },
  },
  // An apple that wobbles
  nutrition: {
    strokes:
      "M50 38C43 32 33 30 26 34C13 42 15 60 21 71C27 83 35 89 43 86C47 84.5 53 84.5 57 86C65 89 73 83 79 71C85 60 87 42 74 34C67 30 57 32 50 38ZM50 37Q50 25 43 17",
    dot: { cx: 62, cy: 18, r: 8 },
    motionOrigin: { x: 50, y: 60 },
    motion: { rotate: [-10, 7, -3, 0], translateY: [-4, 0, 0, 0], duration: 600, easing: OVERSHOOT },
  },
  // A person whose head pops up
  more: {
    strokes: "M19 86C19 69 32 61 50 61C68 61 81 69 81 86",
    motionOrigin: { x: 50, y: 50 },
    inactiveHead: { cx: 50, cy: 34, r: 14 },
    activeHead: { cx: 50, cy: 34, r: 16 },
  },
};
