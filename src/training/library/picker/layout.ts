import type { ExercisePickerItem } from "@/domain/training/exercise-list";
import { useFontScaledSize } from "@/ui/font-scaling";

// Every row's height is known in advance, so that the list can place any of them without measuring.

export const LIST_THUMBNAIL_SIZE = 84;
export const GRID_COLUMN_GAP = 10;
const GRID_ROW_GAP = 10;
/** The padding above and below a row's content. */
const ROW_EDGE = 2;

export interface RowHeights {
  row: number;
  header: number;
  caption: number;
}

/** The heights that the rows' lines of text need, which are largest in Arabic: two for a name, one for the details. */
export function useRowHeights(): RowHeights {
  return {
    row: useFontScaledSize(82, 96),
    header: useFontScaledSize(34, 40),
    caption: useFontScaledSize(70, 70),
  };
}

export const cardWidthIn = (listWidth: number): number =>
  Math.max(0, Math.floor((listWidth - GRID_COLUMN_GAP) / 2));

export const pairHeightOf = (cardWidth: number, { caption }: RowHeights): number =>
  cardWidth + caption + 2 * ROW_EDGE + GRID_ROW_GAP;

export interface RowPlace {
  length: number;
  offset: number;
  index: number;
}

/** The offset and height of each row. */
export function rowPlaces(
  items: readonly ExercisePickerItem[],
  cardWidth: number,
  heights: RowHeights,
): RowPlace[] {
  const lengths = {
    header: heights.header,
    exercise: heights.row + 2 * ROW_EDGE,
    pair: pairHeightOf(cardWidth, heights),
  };
  let offset = 0;
  return items.map(({ type }, index) => {
    const place = { length: lengths[type], offset, index };
    offset += place.length;
    return place;
  });
}
