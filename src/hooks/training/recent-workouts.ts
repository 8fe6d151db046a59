import { asArray, type Reply } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import type { ReadOptions } from "../core/read-options";
import { hasBeenFetched } from "../query-status";
import { useWorkoutLogs } from "./workout-logs";

/** The same number as on the Day tab: that list is cached on the phone, so it is available offline. */
export const CACHED_WORKOUT_COUNT = 40;

/**
 * The newest completed workouts. Until `isKnown`, nothing can be called new. `isComing` also ends if they can't be
 * fetched.
 */
export function useRecentWorkouts(count: number, options?: ReadOptions) {
  const query = useWorkoutLogs({ limit: CACHED_WORKOUT_COUNT }, options);
  const isKnown = hasBeenFetched(query);
  return {
    logs: newest(query.data, count),
    isKnown,
    isComing: !isKnown && !query.isError,
  };
}

/**
 * The number of newest workouts that a record has to beat. If some of them aren't known, nothing counts as a record.
 */
const TO_BEAT = 100;

/** The workouts that a new one is compared with; null unless all of them are known. */
export function usePreviousWorkouts(): readonly WorkoutLog[] | null {
  const query = useWorkoutLogs({ limit: TO_BEAT });
  return hasBeenFetched(query) ? newest(query.data, TO_BEAT - 1) : null;
}

/** Those of the Train tab. `toBeat` is null while not all of them are known. */
export function useTrainTabWorkouts() {
  const { query, hasAll } = useWorkoutsOrCached({ limit: TO_BEAT });
  // A workout that was just finished is added to those fetched, beyond the limit.
  const logs = newest(query.data, TO_BEAT);
  return { query, logs, toBeat: hasAll && hasBeenFetched(query) ? logs : null };
}

/**
 * As many workouts as a screen asks for. If they can't be fetched, but those of the Day tab are cached, these are
 * returned and `hasAll` is false: enough for the week, and for the next day of a program.
 */
export function useWorkoutsOrCached(params: { limit: number; clientId?: string }, options?: ReadOptions) {
  const all = useWorkoutLogs(params, options);
  const cached = useWorkoutLogs({ ...params, limit: CACHED_WORKOUT_COUNT }, { enabled: false });
  const hasAll = hasBeenFetched(all) || !all.isError || !hasBeenFetched(cached);
  return { query: hasAll ? all : cached, hasAll };
}

const newest = (reply: Reply<WorkoutLog[]>, count: number): readonly WorkoutLog[] =>
  asArray(reply).slice(0, count);
