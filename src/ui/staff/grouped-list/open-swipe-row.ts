export interface SwipeRow {
  close: () => void;
}

// One for the whole app: a row of another list, or of a screen below, closes as well.
let openRow: SwipeRow | undefined;

export function swipeRowOpens(row: SwipeRow): void {
  if (openRow !== row) openRow?.close();
  openRow = row;
}

/** The row has closed or gone. */
export function swipeRowClosed(row: SwipeRow): void {
  if (openRow === row) openRow = undefined;
}
