import type { DayKey } from "@/platform/today";
import { toIsoDate } from "../dates";
import type { WorkoutLog } from "./records";
import { logWorkoutDate } from "./set-maths";

/** The local day on which a workout took place; null when its log doesn't say. */
export function workoutLogIsoDate(log: WorkoutLog | null | undefined): DayKey | null {
  const date = log ? logWorkoutDate(log) : null;
  return date && toIsoDate(date);
}
