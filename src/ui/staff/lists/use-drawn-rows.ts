import { useEffect, useState } from "react";

const STEP = 20;
/** Long enough between two steps for a touch to be answered. */
const PAUSE_MS = 50;

/** The rows of a long list that are drawn by now: a few at once, the others bit by bit. */
export function useDrawnRows<Row>(rows: readonly Row[]): readonly Row[] {
  const [limit, setLimit] = useState(STEP);
  const isWhole = limit >= rows.length;
  useEffect(() => {
    if (isWhole) return;
    const timer = setTimeout(() => setLimit(limit + STEP), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [limit, isWhole]);
  return isWhole ? rows : rows.slice(0, limit);
}
