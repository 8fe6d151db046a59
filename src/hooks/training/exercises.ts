import { type keepPreviousData, useInfiniteQuery } from "@tanstack/react-query";
import { serially } from "@/data/serially";
import { library } from "@/data/server/endpoints/library";
import { queryKeys } from "@/data/server/query-keys";
import type { Listed } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { historyRowsOf, performedExerciseIds } from "@/domain/training/exercise-statistics";
import type { Exercise, FavoriteExercise } from "@/domain/training/records";
import { inList } from "@/sync/cache/in-reply";
import { localAware } from "@/sync/on-device/local-aware";
import { listWorkoutLogs } from "@/sync/on-device/workout-logs";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useOptimisticWrite, type WriteOptions } from "../core/write";

// The library's exercises. They are on the server in every storage mode.

export interface ExerciseParams {
  bodyPart?: readonly string[];
  equipment?: readonly string[];
  limit?: number;
  /** "summary" leaves out what only an exercise's own page shows. */
  fields?: "summary";
}

export interface ExerciseSearch extends ExerciseParams {
  q?: string;
  includeTotal?: boolean;
}

interface PagedOptions {
  enabled?: boolean;
  staleTime?: number;
  /** `keepPreviousData` leaves the last list on screen until the next one has come. */
  placeholderData?: typeof keepPreviousData;
}

export const useExercises = (params?: ExerciseParams | null, options?: ReadOptions) =>
  useRead(queryKeys.exercises(params), () => library.exercises(params), options);

const loaded = (pages: readonly Listed<Exercise>[]): number =>
  pages.reduce((count, page) => count + asArray(page).length, 0);

/** The whole library, page by page, until the server's total is reached or a page is empty, whatever the total. */
export function useInfiniteExercises(params?: ExerciseParams | null, options?: PagedOptions) {
  const limit = params?.limit || 200;
  return useInfiniteQuery({
    queryKey: queryKeys.exercises({ ...params, infinite: true }),
    queryFn: ({ pageParam: page }) => library.exercises({ ...params, limit, page }),
    initialPageParam: 1,
    getNextPageParam: (last, pages, page) =>
      asArray(last).length > 0 && loaded(pages) < (last.total ?? 0) ? page + 1 : undefined,
    ...options,
  });
}

export const useSearchExercises = (search?: ExerciseSearch | null, options?: ReadOptions) =>
  useRead(queryKeys.exercisesSearch(search), () => library.searchExercises(search), options);

/** The exercises found, page by page. The search knows no total: a page that isn't full is the last. */
export function useInfiniteSearchExercises(search?: ExerciseSearch | null, options?: PagedOptions) {
  const params = { ...search, limit: search?.limit ?? 40 };
  return useInfiniteQuery({
    queryKey: ["exercises", "search", "infinite", params],
    queryFn: ({ pageParam: offset }) => library.searchExercises({ ...params, offset }),
    initialPageParam: 0,
    getNextPageParam: (last, pages) => (asArray(last).length < params.limit ? undefined : loaded(pages)),
    ...options,
  });
}

export const useExercise = (id?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.exercise(id), () => library.exercise(id ?? ""), {
    needs: [id],
    ...options,
  });

const workoutsOnDevice = async () => asArray(await listWorkoutLogs());

// Derived from the workouts, which may have grown since the last fetch, so it is always stale.
const PERFORMED = { staleTime: 0 };

/** How often and how heavily the signed-in user has done an exercise. */
export const useExerciseHistory = (id?: string | null, options?: ReadOptions) =>
  useRead(
    queryKeys.exerciseHistory(id),
    localAware(
      () => library.exerciseHistory(id ?? ""),
      async () => historyRowsOf(await workoutsOnDevice(), id ?? ""),
    ),
    { needs: [id], ...PERFORMED, ...options },
  );

/** The exercises done last, from the workouts on this device, with their details from the library. */
async function recentOnDevice(limit?: number): Promise<Exercise[]> {
  const ids = performedExerciseIds(await workoutsOnDevice()).slice(0, limit);
  if (ids.length === 0) return [];
  const found = new Map(asArray(await library.exercisesByIds(ids)).map((one) => [one.id, one]));
  return ids.flatMap((id) => found.get(id) ?? []);
}

export const useRecentExercises = (params?: { limit?: number } | null, options?: ReadOptions) =>
  useRead(
    queryKeys.recentExercises(params),
    localAware(
      () => library.recentExercises(params),
      () => recentOnDevice(params?.limit),
    ),
    { ...PERFORMED, ...options },
  );

export const useFavoriteExercises = (options?: ReadOptions) =>
  useRead(queryKeys.favoriteExercises, () => library.favoriteExercises(), options);

interface FavoriteSwitch {
  exerciseId: string;
  /** The state before the switch. */
  isFavorite: boolean;
  /** Shown among the favourites until these have been refetched. */
  exercise?: Exercise;
}

const switched =
  ({ exerciseId, isFavorite, exercise }: FavoriteSwitch) =>
  (favorites: FavoriteExercise[]): FavoriteExercise[] => {
    const others = favorites.filter((one) => one.exerciseId !== exerciseId);
    return isFavorite ? others : [{ exerciseId, exercise }, ...others];
  };

export const useToggleFavoriteExercise = (options?: WriteOptions<FavoriteSwitch>) =>
  useOptimisticWrite(
    {
      patch: (cache, change: FavoriteSwitch) =>
        cache.update(queryKeys.favoriteExercises, inList(switched(change))),
      // A mutex, so that the later of two quick taps also arrives last.
      write: ({ exerciseId, isFavorite }) =>
        serially(`favorite ${exerciseId}`, () =>
          isFavorite ? library.removeFavoriteExercise(exerciseId) : library.addFavoriteExercise(exerciseId),
        ),
      // After a failure, too: maybe only the response got lost.
      settled: [queryKeys.favoriteExercises],
    },
    options,
  );
