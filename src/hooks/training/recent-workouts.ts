import { asArray, type Reply } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import type { ReadOptions } from "../core/read-options";
import { isRead } from "../readings";
import { useWorkoutLogs } from "./workout-logs";

/** As many as the Day tab reads: that list is on the phone, so it is there without a connection too. */
export const KEPT_WORKOUTS = 40;

/**
 * The newest workouts done. Until they have been read, nobody knows whether something is new. `isComing` ends also when
 * they can't be read.
 */
export function useRecentWorkouts(count: number, options?: ReadOptions) {
  const reading = useWorkoutLogs({ limit: KEPT_WORKOUTS }, options);
  const isKnown = isRead(reading);
  return {
    logs: newest(reading.data, count),
    isKnown,
    isComing: !isKnown && !reading.isError,
  };
}

/** Records are looked for among so many of the newest workouts. Where some of them aren't known, nothing is one. */
const TO_BEAT = 100;

/** Those that a new workout is about to join; null while not all of them are known. */
export function useWorkoutsToBeat(): readonly WorkoutLog[] | null {
  const reading = useWorkoutLogs({ limit: TO_BEAT });
  return isRead(reading) ? newest(reading.data, TO_BEAT - 1) : null;
}

/** Those of the Train tab. `toBeat` is null while not all of them are known. */
export function useWorkoutsOfTab() {
  const { reading, hasAll } = useWorkoutsOrKept({ limit: TO_BEAT });
  // One that was just finished stands there beside all that were read.
  const logs = newest(reading.data, TO_BEAT);
  return { reading, logs, toBeat: hasAll && isRead(reading) ? logs : null };
}

/**
 * As many workouts as a screen asks for. Where they can't be read, it has those of the Day tab: enough for the week, and
 * for the day of a program that is up. `hasAll` is false then.
 */
export function useWorkoutsOrKept(params: { limit: number; clientId?: string }, options?: ReadOptions) {
  const all = useWorkoutLogs(params, options);
  const kept = useWorkoutLogs({ ...params, limit: KEPT_WORKOUTS }, { enabled: false });
  const hasAll = isRead(all) || !all.isError || !isRead(kept);
  return { reading: hasAll ? all : kept, hasAll };
}

const newest = (reply: Reply<WorkoutLog[]>, count: number): readonly WorkoutLog[] =>
  asArray(reply).slice(0, count);
