import type { ExercisePickerItem } from "@/domain/training/exercise-list";

// Every row's height is known in advance, so that the list can place any of them without measuring.

/** The row itself leaves 2 points above and below. */
export const LIST_ROW_HEIGHT = 100;
export const LIST_THUMBNAIL_SIZE = 84;
export const GRID_CAPTION_HEIGHT = 58;
export const GRID_COLUMN_GAP = 10;
export const GRID_ROW_GAP = 10;
export const SECTION_HEADER_HEIGHT = 40;

export const cardWidthIn = (listWidth: number): number =>
  Math.max(0, Math.floor((listWidth - GRID_COLUMN_GAP) / 2));

export const pairHeightOf = (cardWidth: number): number => cardWidth + GRID_CAPTION_HEIGHT + GRID_ROW_GAP;

export interface RowPlace {
  length: number;
  offset: number;
  index: number;
}

/** Where each row stands, in one running sum. */
export function rowPlaces(items: readonly ExercisePickerItem[], cardWidth: number): RowPlace[] {
  const lengths = {
    header: SECTION_HEADER_HEIGHT,
    exercise: LIST_ROW_HEIGHT,
    pair: pairHeightOf(cardWidth),
  };
  let offset = 0;
  return items.map(({ type }, index) => {
    const place = { length: lengths[type], offset, index };
    offset += place.length;
    return place;
  });
}
