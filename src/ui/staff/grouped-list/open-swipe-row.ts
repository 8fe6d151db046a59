export interface SwipeRow {
  close: () => void;
}

// Global, so that opening a row also closes one in another list, or on a screen below.
let openRow: SwipeRow | undefined;

export function swipeRowOpens(row: SwipeRow): void {
  if (openRow !== row) openRow?.close();
  openRow = row;
}

/** The row has closed or gone. */
export function swipeRowClosed(row: SwipeRow): void {
  if (openRow === row) openRow = undefined;
}
