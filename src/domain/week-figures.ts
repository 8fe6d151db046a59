// Ready for use: no screen needs it yet.

import { now } from "@/platform/clock";
import { mondayFirstIndex, parseTimestamp, shiftedDate, startOfWeekMonday } from "./dates";
import { clamp, numberBlankAsZero, roundTo } from "./numbers";

// The workouts of a week, and how small charts draw such figures.

const WEEK_MS = 7 * 86_400_000;

export function progressRatio(value: unknown, target: unknown): number {
  const goal = numberBlankAsZero(target) ?? 0;
  return goal > 0 ? clamp((numberBlankAsZero(value) ?? 0) / goal, 0, 1) : 0;
}

export function ringStroke(progress: number, radius: number) {
  const circumference = 2 * Math.PI * radius;
  return { circumference, dashOffset: circumference * (1 - clamp(progress || 0, 0, 1)) };
}

const BAR_HEIGHTS = [0, 30, 55, 70, 85];

/** The height step of a bar; small values above zero also get 0. */
export const volumeHeightToken = (ratio: number): number =>
  BAR_HEIGHTS[roundTo(clamp(ratio || 0, 0, 1) * 4)] ?? 0;

interface WorkoutLike {
  isCompleted?: boolean | null;
  workoutDate?: unknown;
  completedAt?: unknown;
  createdAt?: unknown;
}

function momentsOfDone(workouts: readonly WorkoutLike[]): Date[] {
  if (!Array.isArray(workouts)) return [];
  return (workouts as readonly WorkoutLike[]).flatMap((workout) => {
    if (!workout || workout.isCompleted === false) return [];
    return parseTimestamp(workout.workoutDate || workout.completedAt || workout.createdAt) ?? [];
  });
}

/** Workouts of the last seven days by weekday, Monday first. */
export function weeklyVolumeByWeekday(workouts: readonly WorkoutLike[]) {
  const since = now() - WEEK_MS;
  const counts = Array.from({ length: 7 }, () => 0);
  for (const moment of momentsOfDone(workouts)) {
    const weekday = mondayFirstIndex(moment);
    if (moment.getTime() >= since) counts[weekday] = (counts[weekday] ?? 0) + 1;
  }
  const most = Math.max(...counts);
  return counts.map((count) => ({ count, heightToken: most ? volumeHeightToken(count / most) : 0 }));
}

export function workoutsThisWeekCount(workouts: readonly WorkoutLike[]): number {
  const start = startOfWeekMonday(new Date(now()));
  const end = shiftedDate(start, 7);
  return momentsOfDone(workouts).filter((moment) => moment >= start && moment < end).length;
}

/** The points of a small line chart, highest value at the top; nothing for fewer than two values. */
export function buildSparklinePoints(
  values: readonly unknown[],
  { width = 320, height = 96, padding = 8 } = {},
): string {
  const numbers = Array.isArray(values) ? values.flatMap((value) => numberBlankAsZero(value) ?? []) : [];
  if (numbers.length < 2) return "";
  const least = Math.min(...numbers);
  const range = Math.max(...numbers) - least || 1;
  const innerHeight = height - 2 * padding;
  return numbers
    .map((value, index) => {
      const x = padding + (index / (numbers.length - 1)) * (width - 2 * padding);
      const y = padding + innerHeight - ((value - least) / range) * innerHeight;
      return `${x.toFixed(1)},${y.toFixed(1)}`;
    })
    .join(" ");
}
