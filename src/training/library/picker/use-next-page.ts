import { useEffect, useState } from "react";
import type { useLibraryPages } from "./use-library-pages";

/** The next page is fetched this many screens before the end of the list. */
export const NEAR_THE_END = 0.6;

interface Listed {
  count: number;
  /** The height of all rows, and of the part that is visible at once. */
  length: number;
  height: number;
}

/**
 * Fetches the next page near the end of a list. A page may add no rows, as the phone filters out what can't be done at
 * home. The list then doesn't report its end again, so fetching goes on until there are new rows. `listed` is null
 * before there is a list.
 */
export function useNextPage(
  { canLoadMore, loadMore, pageCount }: ReturnType<typeof useLibraryPages>,
  listed: Listed | null,
) {
  const [endSeenAt, setEndSeenAt] = useState(0);
  const isEndNear =
    listed !== null && (listed.length < listed.height * (1 + NEAR_THE_END) || listed.count === endSeenAt);
  const isWanted = canLoadMore && isEndNear;
  // The page's number and no flag: with a fast response, a flag may not change between two pages.
  const wantedPage = isWanted ? pageCount + 1 : 0;
  useEffect(() => {
    if (wantedPage > 0) void loadMore();
  }, [wantedPage, loadMore]);
  return { isWanted, wantMore: () => setEndSeenAt(listed?.count ?? 0) };
}
