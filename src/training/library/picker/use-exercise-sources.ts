import { useState } from "react";
import { asArray } from "@/domain/replies";
import { type ExerciseFilters, SOURCE_FAVORITES, SOURCE_PERFORMED } from "@/domain/training/exercise-filters";
import {
  exercisesOfFavorites,
  exercisesOfSources,
  type ListedExercise,
  uniqueExercisesById,
} from "@/domain/training/exercise-list";
import { useFavoriteExercises, useRecentExercises } from "@/hooks/training/exercises";

const RECENT_EXERCISES = { limit: 24 };

interface SourceQuestion {
  enabled: boolean;
  text: string;
  filters: ExerciseFilters;
  language: string;
}

/** Favourite and recent exercises, and those of them that match the source filters. */
export function useExerciseSources({ enabled, text, filters, language }: SourceQuestion) {
  const favoriteQuery = useFavoriteExercises({ enabled });
  const recentQuery = useRecentExercises(RECENT_EXERCISES, { enabled });
  const favorites = exercisesOfFavorites(favoriteQuery.data);
  // A snapshot: a favourite added further down would otherwise shift the row under the finger.
  const [favoritesAtFirst, setFavoritesAtFirst] = useState<readonly ListedExercise[] | null>(null);
  if (favoritesAtFirst === null && favoriteQuery.data !== undefined) setFavoritesAtFirst(favorites);
  const recent = uniqueExercisesById(asArray(recentQuery.data));
  const chosen = [
    ...(filters.sources.includes(SOURCE_FAVORITES) ? [favoriteQuery] : []),
    ...(filters.sources.includes(SOURCE_PERFORMED) ? [recentQuery] : []),
  ];
  return {
    /** The favourites listed above the library, as they were when it was opened. */
    favoritesAtFirst: favoritesAtFirst ?? favorites,
    favoriteIds: new Set(favorites.map(({ id }) => id)),
    recent,
    areBlocksLoading: favoriteQuery.isLoading || recentQuery.isLoading,
    exercises: exercisesOfSources({ favorites, recent, filters, text, language }),
    isLoading: chosen.some(({ isPending }) => isPending),
    failed: chosen.some(({ isLoadingError }) => isLoadingError),
    retry: () =>
      Promise.all([favoriteQuery, recentQuery].map((query) => query.isLoadingError && query.refetch())),
  };
}
