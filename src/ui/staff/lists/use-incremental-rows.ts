import { useEffect, useState } from "react";

const STEP = 20;
/** A pause between two steps, in which touches can be handled. */
const PAUSE_MS = 50;

/** Incremental rendering of a long list: the first rows at once, more after each pause. Restarts for each search. */
export function useIncrementalRows<Row>(rows: readonly Row[], search: string): readonly Row[] {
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
