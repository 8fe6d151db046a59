import { useState } from "react";

export interface TableSort {
  /** The column or value to sort by. */
  key: string;
  descending: boolean;
}

/** Choosing the current key turns the order over, another key starts ascending. */
export function useCoachTableSort(initialKey: string) {
  const [sort, setSort] = useState<TableSort>({ key: initialKey, descending: false });
  const toggleSort = (key: string) =>
    setSort((current) => ({ key, descending: current.key === key && !current.descending }));
  return { sort, toggleSort };
}

/** Texts compare by character codes. Turned over here, so that equal values keep their order either way. */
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
