import { useEffect, useState } from "react";
import { type ExerciseFilters, serverFilterParams } from "@/domain/training/exercise-filters";
import {
  type ExercisePickerSection,
  type ExerciseViewMode,
  itemsForSections,
} from "@/domain/training/exercise-list";
import { useDebouncedValue } from "@/hooks/debounced-value";
import { useI18n } from "@/i18n/provider";
import { cardWidthIn, rowPlaces, useRowHeights } from "./layout";
import { useExerciseSources } from "./use-exercise-sources";
import { useLibraryPages } from "./use-library-pages";
import { useNextPage } from "./use-next-page";

const SEARCH_DEBOUNCE_MS = 250;
const FILTER_DEBOUNCE_MS = 200;
/** How long the library's rows wait for favourites and recent exercises, which would shift them if they came later. */
const BLOCKS_TIMEOUT_MS = 1000;

function useIsWithinTimeout(): boolean {
  const [isWithinTimeout, setIsWithinTimeout] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setIsWithinTimeout(false), BLOCKS_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, []);
  return isWithinTimeout;
}

interface PickerQuestion {
  open: boolean;
  /** As typed. */
  text: string;
  filters: ExerciseFilters;
  excludeExerciseId?: string | null;
  viewMode: ExerciseViewMode;
  /** Of the list; 0 until it has been laid out. */
  width: number;
  height: number;
}

/** The picker's rows for the text and the filters, with their positions. */
export function useExercisePickerResults({
  open,
  filters,
  viewMode,
  width,
  height,
  ...asked
}: PickerQuestion) {
  const { t, locale } = useI18n();
  const text = useDebouncedValue(asked.text.trim(), SEARCH_DEBOUNCE_MS);
  const settledFilters = useDebouncedValue(filters, FILTER_DEBOUNCE_MS);
  const fromSources = settledFilters.sources.length > 0;
  const isSearching = text !== "";
  const isBrowsing =
    !fromSources && !isSearching && Object.keys(serverFilterParams(settledFilters)).length === 0;

  const question = { text, filters: settledFilters };
  const sources = useExerciseSources({ ...question, enabled: open, language: locale });
  const library = useLibraryPages({ ...question, enabled: open && !fromSources });

  const isWithinTimeout = useIsWithinTimeout();
  const isAwaitingBlocks = isBrowsing && isWithinTimeout && sources.areBlocksLoading;

  const sections = (): ExercisePickerSection[] => {
    if (isAwaitingBlocks) return [];
    if (fromSources) return [{ key: "source", exercises: sources.exercises }];
    if (!isBrowsing) return [{ key: "results", exercises: library.exercises }];
    return [
      { key: "favorites", title: t("mobile.exercisePicker.favorites"), exercises: sources.favoritesAtFirst },
      { key: "recent", title: t("app.library.addExercise.recent"), exercises: sources.recent },
      { key: "all", title: t("app.library.addExercise.all"), exercises: library.exercises },
    ];
  };
  const listed = sections().map(({ exercises, ...section }) => ({
    ...section,
    exercises: exercises.filter(({ id }) => id !== asked.excludeExerciseId),
  }));
  const items = width > 0 ? itemsForSections(listed, viewMode) : [];
  const cardWidth = cardWidthIn(width);
  const heights = useRowHeights();
  const places = rowPlaces(items, cardWidth, heights);

  const last = places.at(-1);
  const length = last ? last.offset + last.length : 0;
  const isListed = width > 0 && !isAwaitingBlocks;
  const nextPage = useNextPage(library, isListed ? { count: items.length, length, height } : null);

  const active = fromSources ? sources : library;
  const sourceCount = sources.isLoading || sources.failed ? null : sources.exercises.length;
  const isEmpty = items.length === 0;
  const isLoading =
    !isListed || active.isLoading || (!fromSources && (nextPage.isWanted || library.isLoadingMore));
  return {
    items,
    cardWidth,
    heights,
    places,
    favoriteIds: sources.favoriteIds,
    isBrowsing,
    /** How many match; null if that is unknown. */
    resultCount: fromSources ? sourceCount : (library.total ?? null),
    isCounting: filters !== settledFilters || (!fromSources && library.isLoading),
    isLoadingFirst: isEmpty && isLoading,
    isRefetching: !isEmpty && !fromSources && library.isLoading,
    isLoadingMore: !isEmpty && !fromSources && library.isLoadingMore,
    /** Has to be called when the list is scrolled near its end. */
    wantMore: nextPage.wantMore,
    failed: active.failed,
    // The blocks above the library may have failed along with it.
    retry: () => Promise.all([library.failed && library.retry(), sources.retry()]),
  };
}
