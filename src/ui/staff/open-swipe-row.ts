import type { RefObject } from "react";

type SwipeRow = RefObject<{ close: () => void } | null>;

// One for the whole app: a row of another list, or of a screen below, closes as well. A row that has gone
// leaves an empty ref behind, so nothing is ever asked of it.
let openRow: SwipeRow | undefined;

export function swipeRowOpens(row: SwipeRow): void {
  if (openRow !== row) openRow?.current?.close();
  openRow = row;
}

export function swipeRowClosed(row: SwipeRow): void {
  if (openRow === row) openRow = undefined;
}
