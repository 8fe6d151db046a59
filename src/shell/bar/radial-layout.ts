import { isRtlLayout } from "@/platform/text/layout-direction";

/** Where a bubble ends up, in steps from the round button: sideways towards the end of the line, and upwards. */
export interface RadialSlot {
  column: number;
  row: number;
}

const slots = (...places: readonly (readonly [column: number, row: number])[]): readonly RadialSlot[] =>
  places.map(([column, row]) => ({ column, row }));

/** For one to six bubbles, in their order. */
const RADIAL_LAYOUTS = [
  slots([0, 1]),
  slots([-0.5, 1], [0.5, 1]),
  slots([-1, 1], [0, 1.5], [1, 1]),
  slots([-1, 1.5], [0, 1], [1, 1.5], [0, 2]),
  slots([-1, 1], [0, 1.5], [1, 1], [-1, 2], [1, 2]),
  slots([-1, 1], [0, 1.5], [1, 1], [-1, 2], [0, 2.5], [1, 2]),
];

/** What the menu shows of its items, each with its place; six at most. */
export function placeItems<Item>(items: readonly Item[]): { item: Item; slot: RadialSlot }[] {
  const layout = RADIAL_LAYOUTS[Math.min(items.length, RADIAL_LAYOUTS.length) - 1] ?? [];
  return layout.flatMap((slot, index) => {
    const item = items[index];
    return item === undefined ? [] : [{ item, slot }];
  });
}

/** The width of a bubble with its label, and the step between two columns. */
export const COLUMN_WIDTH = 112;
/** A closed bubble's lower edge lies this far below the button's middle. */
export const SUNK = 34;
const FIRST_ROW_LIFT = 82;
const ROW_PITCH = 118;

/** How far a bubble flies to its place. Positive is right and down. On a narrow screen the columns stand closer. */
export const flightOf = ({ column, row }: RadialSlot, centerX: number, isRtl = isRtlLayout) => ({
  x: column * Math.min(COLUMN_WIDTH, centerX - COLUMN_WIDTH / 2) * (isRtl ? -1 : 1),
  y: -(FIRST_ROW_LIFT + (row - 1) * ROW_PITCH + SUNK),
});
