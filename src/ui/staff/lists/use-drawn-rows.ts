import { useEffect, useState } from "react";

const STEP = 20;
/** Long enough between two steps for a touch to be answered. */
const PAUSE_MS = 50;

/** The rows of a long list that are drawn by now: a few at once, the others bit by bit, and anew for each search. */
export function useDrawnRows<Row>(rows: readonly Row[], search: string): readonly Row[] {
  const [drawn, setDrawn] = useState({ search, limit: STEP });
  const limit = drawn.search === search ? drawn.limit : STEP;
  const isWhole = limit >= rows.length;
  useEffect(() => {
    if (isWhole) return;
    const timer = setTimeout(() => setDrawn({ search, limit: limit + STEP }), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [search, limit, isWhole]);
  return isWhole ? rows : rows.slice(0, limit);
}
