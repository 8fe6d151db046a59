import { useEffect } from "react";
import { cacheFoodsAsync } from "@/data/device/food-cache";
import { categoriesForFilters, dietParamsForFilters } from "@/domain/nutrition/food-filters";
import type { Food } from "@/domain/nutrition/records";
import { foodsOnPage, useInfiniteFoods } from "./library";

interface Wanted {
  enabled: boolean;
  /** The text to search for; if empty, the library is browsed. */
  text: string;
  isBrowsing: boolean;
  quickFilterIds: readonly string[];
  dietFilterIds: readonly string[];
  browseLimit: number;
  searchLimit: number;
}

type Pages = readonly (readonly Food[])[];

const stored = new WeakSet<readonly Food[]>();

/** Stores the server's foods on the device for offline searches, after their rows have been rendered. */
function useStoring(pages: Pages): void {
  useEffect(() => {
    for (const foods of pages) {
      if (!stored.has(foods)) cacheFoodsAsync(foods);
      stored.add(foods);
    }
  }, [pages]);
}

const NO_PAGES: Pages = [];

/** The server's foods for a search or for the selected filters, page by page. */
export function useServerFoods({
  enabled,
  text,
  isBrowsing,
  quickFilterIds,
  dietFilterIds,
  browseLimit,
  searchLimit,
}: Wanted) {
  const isSearch = text !== "";
  const isFiltered = quickFilterIds.length + dietFilterIds.length > 0;
  const filters = { category: categoriesForFilters(quickFilterIds), ...dietParamsForFilters(dietFilterIds) };
  const browse = useInfiniteFoods({ ...filters, limit: browseLimit }, { enabled: enabled && isBrowsing });
  const search = useInfiniteFoods(
    { ...filters, q: text, limit: searchLimit },
    { enabled: enabled && isSearch, keepsFormer: true },
  );
  const searched = search.data?.pages.map(foodsOnPage) ?? NO_PAGES;
  const browsed = browse.data?.pages.map(foodsOnPage) ?? NO_PAGES;
  const isAnswered = isSearch && !search.isPlaceholderData;
  useStoring(isAnswered ? searched : isFiltered ? NO_PAGES : browsed);

  const asked = isSearch ? search : isBrowsing ? browse : null;
  const failed = Boolean(asked?.isLoadingError || asked?.isFetchNextPageError);
  const hasMore = Boolean(asked?.hasNextPage) && (isSearch || isFiltered);
  const isLoadingMore = Boolean(asked?.isFetchingNextPage);
  return {
    found: isAnswered ? searched : NO_PAGES,
    /** All pages for the text have been loaded. */
    hasFoundAll: isAnswered && search.isSuccess && !search.hasNextPage,
    /** The results for the previous text, until the first response for this one. */
    foundBefore: isAnswered ? NO_PAGES : searched,
    browsed,
    correctedQuery: (isAnswered && search.data?.pages[0]?.correctedQuery?.trim()) || null,
    isLoading: Boolean(asked?.isLoading) || (isSearch && search.isPlaceholderData),
    isLoadingMore,
    hasMore,
    /** A failed page isn't retried by scrolling, only by `retry`. */
    failed,
    retry: () => (asked?.isFetchNextPageError ? asked.fetchNextPage() : asked?.refetch()),
    loadMore: () => {
      if (hasMore && !isLoadingMore && !failed) void asked?.fetchNextPage();
    },
  };
}
