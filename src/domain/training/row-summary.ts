import type { Translate } from "@/i18n/translate";
import { numberOrZero, roundTo, twoDigits } from "../numbers";
import { recordsIn } from "./lists";
import { plannedReps, plannedSetCount, plannedSets, setRowsOrLegacy, summarizeSets } from "./planned-sets";
import type { Routine, RoutineExercise } from "./records";

// Summaries of an exercise row in one line: its sets, their reps, the rest.

/** The rests to choose from for a row of a day. */
export const REST_PRESET_SECONDS = [30, 60, 90, 120, 180] as const;
/** The rests to choose from in a coach's plan; 0 is none. */
export const REST_STEPS = [0, 30, 45, 60, 90, 120, 150, 180, 240, 300] as const;
export const MAX_SET_COUNT = 12;
export const MAX_REPS = 100;

export const setCountOf = (row: RoutineExercise): number => plannedSetCount(row);

export const totalSetsOf = (rows: readonly RoutineExercise[]): number =>
  rows.reduce((total, row) => total + setCountOf(row), 0);

/** The number of exercises and sets in a workout, even if a list comes without the exercises. */
export function routineCounts(routine: Routine): { exerciseCount: number; setCount: number } {
  const rows = recordsIn(routine.exercises);
  const exerciseCount = rows.length || numberOrZero(routine._count?.exercises);
  const setCount = rows.length > 0 ? totalSetsOf(rows) : numberOrZero(routine.setsCount);
  return { exerciseCount, setCount: setCount || exerciseCount };
}

const countable = (reps: readonly unknown[]): number[] => reps.map(numberOrZero).filter((count) => count > 0);

/** The fewest and most reps of a row's sets; null where none are planned as a number. */
export function repsOf(row: RoutineExercise): { minimum: number; maximum: number } | null {
  const ofSets = countable(plannedSets(row).map(({ reps }) => reps));
  const reps = ofSets.length > 0 ? ofSets : countable([row.reps]);
  return reps.length > 0 ? { minimum: Math.min(...reps), maximum: Math.max(...reps) } : null;
}

/** "10", or every set's reps where they differ: "12·10·8". */
export const repsLabel = (row: RoutineExercise): string =>
  String(summarizeSets(plannedSets(row))?.reps ?? plannedReps(row.reps) ?? "") || "–";

/** "3 × 10"; null for a row without sets. */
export function exerciseSummary(row: RoutineExercise, t: Translate): string | null {
  const summary = summarizeSets(setRowsOrLegacy(row));
  if (!summary) return null;
  const { sets, reps } = summary;
  return reps === null
    ? t("app.library.routine.setsOnly", { sets, count: sets })
    : t("app.library.routine.setsSummary", { sets, reps });
}

const minutesAndSeconds = (seconds: unknown): [minutes: number, seconds: number] => {
  const whole = roundTo(numberOrZero(seconds));
  return [Math.floor(whole / 60), whole % 60];
};

/** "45s" or "1:30". */
export function formatRestSeconds(rest: unknown): string {
  const [minutes, seconds] = minutesAndSeconds(rest);
  return minutes ? `${minutes}:${twoDigits(seconds)}` : `${seconds}s`;
}

/** "45s", "1min 30s" or "Off". */
export function formatRest(rest: unknown, t: Translate): string {
  const [minutes, seconds] = minutesAndSeconds(rest);
  const parts = [minutes && `${minutes}min`, seconds && `${seconds}s`].filter(Boolean);
  return parts.join(" ") || t("app.library.exercise.restOff");
}
