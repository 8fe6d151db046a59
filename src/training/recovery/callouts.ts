import type { RecoveryGroup } from "@/domain/day/muscle-groups";
import { clamp } from "@/domain/numbers";
import { isRtlLayout } from "@/platform/text/layout-direction";
import type { BodyView } from "@/ui/charts/MuscleMap";

// Where the names of the muscles stand beside the figure. The panel reads left to right in every language.

const SPACE = { width: 402, height: 729 } as const;
const HEIGHT = 290;
const SCALE = HEIGHT / SPACE.height;

export const FIGURE = {
  width: SPACE.width * SCALE,
  height: HEIGHT,
  top: 16,
  viewBox: `0 0 ${SPACE.width} ${SPACE.height}`,
} as const;

export const PANEL_HEIGHT = 322;
/** Two lines, which are higher in Arabic. */
export const LABEL_HEIGHT = isRtlLayout ? 40 : 34;
const SIDE_MARGIN = 12;
const BESIDE_FIGURE = 4;
/** Room for the longest of the words. */
const LONGEST_WORD = 76;
/** On a tablet the labels stay beside the figure all the same. */
const WIDEST_COLUMN = 100;
/** Beside the body the figure's own space is empty. */
const BESIDE_BODY = 12;
const FIRST_CENTRE = LABEL_HEIGHT / 2;
const LAST_CENTRE = PANEL_HEIGHT - LABEL_HEIGHT / 2;

interface Callout {
  group: RecoveryGroup;
  /** "start" is the left column. */
  side: "start" | "end";
  /** In the units of the figure's `viewBox`, always on its right half; mirrored for "start". */
  x: number;
  y: number;
}

const at = (side: Callout["side"], group: RecoveryGroup, x: number, y: number): Callout => ({
  side,
  group,
  x,
  y,
});

export const CALLOUTS: Readonly<Record<BodyView, readonly Callout[]>> = {
  front: [
    at("start", "shoulders", 279, 146),
    at("start", "upper arms", 288, 212),
    at("start", "lower arms", 318, 283),
    at("start", "lower legs", 277, 592),
    at("end", "neck", 216, 113),
    at("end", "chest", 241, 162),
    at("end", "waist", 222, 262),
    at("end", "upper legs", 245, 412),
  ],
  back: [
    at("start", "shoulders", 282, 148),
    at("start", "upper arms", 298, 213),
    at("start", "lower arms", 331, 310),
    at("start", "lower legs", 261, 588),
    at("end", "neck", 214, 92),
    at("end", "back", 243, 214),
    at("end", "upper legs", 242, 440),
  ],
};

export interface PlacedCallout extends Pick<Callout, "group" | "side"> {
  /** The point on the muscle. */
  anchorX: number;
  anchorY: number;
  /** The middle of the label's height. */
  centre: number;
}

const figureLeft = (panelWidth: number): number => (panelWidth - FIGURE.width) / 2;

/**
 * The column of labels on either side, measured from the panel's edge, and where their lines begin. On a narrow phone
 * the words take the margin, and then what is free beside the body.
 */
export function labelColumn(panelWidth: number) {
  const left = figureLeft(panelWidth);
  const room = Math.max(0, left - BESIDE_FIGURE);
  const margin = Math.max(clamp(room - LONGEST_WORD, 0, SIDE_MARGIN), room - WIDEST_COLUMN);
  const width = Math.max(room - margin, Math.min(LONGEST_WORD, room + BESIDE_BODY));
  return { margin, width, lineStart: Math.max(left, margin + width + BESIDE_FIGURE) };
}

/** Labels stand beside their muscles, or as near as the others of their side leave room. */
function spread(callouts: readonly Omit<PlacedCallout, "centre">[]): PlacedCallout[] {
  let previous = FIRST_CENTRE - LABEL_HEIGHT;
  const placed = [...callouts]
    .sort((a, b) => a.anchorY - b.anchorY)
    .map((callout) => {
      previous = Math.max(callout.anchorY, previous + LABEL_HEIGHT);
      return { ...callout, centre: previous };
    });
  const excess = Math.max(0, previous - LAST_CENTRE);
  return placed.map((callout) => ({ ...callout, centre: callout.centre - excess }));
}

export function placedCallouts(view: BodyView, panelWidth: number): PlacedCallout[] {
  const left = figureLeft(panelWidth);
  const anchored = CALLOUTS[view].map(({ group, side, x, y }) => ({
    group,
    side,
    anchorX: left + SCALE * (side === "start" ? SPACE.width - x : x),
    anchorY: FIGURE.top + SCALE * y,
  }));
  return (["start", "end"] as const).flatMap((side) => spread(anchored.filter((one) => one.side === side)));
}
