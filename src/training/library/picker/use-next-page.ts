import { useEffect, useState } from "react";
import type { useLibraryPages } from "./use-library-pages";

/** So many screens before the end of the list the next page is asked for. */
export const NEAR_THE_END = 0.6;

interface Listed {
  count: number;
  /** How far down its rows reach, and how much of that shows at once. */
  length: number;
  height: number;
}

/**
 * Reads on when the end of a list comes near. A page may leave no row behind, as the phone drops what can't be done at
 * home. Then the end is as near as before and nothing would ask again, so the pages go on until there is something new
 * to see. For null, nothing is listed yet.
 */
export function useNextPage(
  { canLoadMore, loadMore, pageCount }: ReturnType<typeof useLibraryPages>,
  listed: Listed | null,
) {
  const [endSeenAt, setEndSeenAt] = useState(0);
  const isEndNear =
    listed !== null && (listed.length < listed.height * (1 + NEAR_THE_END) || listed.count === endSeenAt);
  const isWanted = canLoadMore && isEndNear;
  // By its number: a page may come so fast that between two wishes nothing else changes.
  const wantedPage = isWanted ? pageCount + 1 : 0;
  useEffect(() => {
    if (wantedPage > 0) void loadMore();
  }, [wantedPage, loadMore]);
  return { isWanted, wantMore: () => setEndSeenAt(listed?.count ?? 0) };
}
