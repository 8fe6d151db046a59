import { useState } from "react";

export interface TableSort {
  /** The column or value to sort by. */
  key: string;
  descending: boolean;
}

/** Choosing the current key reverses the order, another key starts ascending. */
export function useCoachTableSort(initialKey: string) {
  const [sort, setSort] = useState<TableSort>({ key: initialKey, descending: false });
  const toggleSort = (key: string) =>
    setSort((current) => ({ key, descending: current.key === key && !current.descending }));
  return { sort, toggleSort };
}

/**
 * Compares texts by character codes. It handles `descending` itself, because reversing the list would reverse equal
 * rows, too.
 */
export function compareCoachTableValues<Value extends string | number>(
  a: Value,
  b: Value,
  descending = false,
): number {
  if (a === b) return 0;
  if (a < b) return descending ? 1 : -1;
  if (a > b) return descending ? -1 : 1;
  return 0;
}
