import { keepPreviousData } from "@tanstack/react-query";
import { type ExerciseFilters, isHomeSuitable, serverFilterParams } from "@/domain/training/exercise-filters";
import { exercisesFromPages } from "@/domain/training/exercise-list";
import { useInfiniteExercises, useInfiniteSearchExercises } from "@/hooks/training/exercises";

const PAGE_SIZE = 50;
const LIBRARY_FRESH_FOR_MS = 60 * 60 * 1000;
const SEARCH_FRESH_FOR_MS = 5 * 60 * 1000;

interface LibraryQuestion {
  enabled: boolean;
  /** Part of a name; empty for the whole library. */
  text: string;
  filters: ExerciseFilters;
}

/** What the server finds, page by page. */
export function useLibraryPages({ enabled, text, filters }: LibraryQuestion) {
  const isSearching = text !== "";
  const params = { fields: "summary", limit: PAGE_SIZE, ...serverFilterParams(filters) } as const;
  const library = useInfiniteExercises(params, {
    enabled: enabled && !isSearching,
    staleTime: LIBRARY_FRESH_FOR_MS,
    placeholderData: keepPreviousData,
  });
  const search = useInfiniteSearchExercises(
    { q: text, includeTotal: false, ...params },
    { enabled: enabled && isSearching, staleTime: SEARCH_FRESH_FOR_MS, placeholderData: keepPreviousData },
  );
  const active = isSearching ? search : library;
  const { data, isFetching, isFetchingNextPage, fetchNextPage, refetch } = active;
  // Stays true during a retry, so that the message is shown until the response arrives.
  const failed = active.isFetchNextPageError || active.isLoadingError;

  return {
    exercises: exercisesFromPages(data?.pages).filter((exercise) => isHomeSuitable(exercise, filters)),
    pageCount: data?.pages.length ?? 0,
    total: isSearching ? undefined : data?.pages[0]?.total,
    isLoading: isFetching && !isFetchingNextPage && !failed,
    isLoadingMore: isFetchingNextPage && !failed,
    /** The next page can be fetched. A failed one is only retried by the user. */
    canLoadMore: enabled && active.hasNextPage && !isFetching && !active.isPlaceholderData && !failed,
    loadMore: fetchNextPage,
    failed,
    retry: () => (data ? fetchNextPage() : refetch()),
  };
}
