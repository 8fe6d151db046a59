import type { DayKey } from "@/platform/today";
import { midnightOf, toIsoDate } from "../dates";
import type { WorkoutLog } from "./records";
import { logWorkoutDate } from "./set-maths";

const MINUTE_MS = 60_000;

/** The local day on which a workout took place; null when its log doesn't say. */
export function workoutLogIsoDate(log: WorkoutLog | null | undefined): DayKey | null {
  const date = log ? logWorkoutDate(log) : null;
  return date && toIsoDate(date);
}

/**
 * The moment under which a workout is stored: its end, but always on the day on which it began. One that ended later
 * gets that day's last minute, with the seconds of its end, since workouts are identified by their date.
 */
export function workoutMoment(startedAt: number, endedAt: number): Date {
  const nextDay = midnightOf(new Date(startedAt), 1).getTime();
  // Where clocks change at midnight, that minute isn't always 23:59.
  return new Date(endedAt < nextDay ? endedAt : nextDay - MINUTE_MS + (endedAt % MINUTE_MS));
}
