import { parseTimestamp } from "../dates";
import { enteredNumber, numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import type { Numeric } from "../records";
import { recordsIn } from "./lists";
import type { LoggedSet, WorkoutLog } from "./records";

// Ready for use: no screen needs it yet.
export const KG_STEP = 2.5;
// Ready for use: no screen needs it yet.
export const REP_STEP = 1;
export const DEFAULT_REST_SECONDS = 30;
// Ready for use: no screen needs it yet.
export const RPE_OPTIONS = [7, 7.5, 8, 8.5, 9, 9.5] as const;
// Ready for use: no screen needs it yet.
export const DEFAULT_RPE = 8;

/** An exercise of a running session, a workout log or a plan, as far as its sets go. */
export interface ExerciseSets {
  setRows?: readonly LoggedSet[] | null;
  setData?: readonly LoggedSet[] | null;
  sets?: Numeric;
}

type Exercises = readonly ExerciseSets[] | null | undefined;
type Sets = readonly LoggedSet[] | null | undefined;

export const setRowsOf = ({ setRows, setData }: ExerciseSets): LoggedSet[] =>
  recordsIn(Array.isArray(setRows) ? setRows : setData);

export const setWeightKg = (set: LoggedSet): number => numberOrZero(set.weightKg ?? set.weight);

export const setReps = (set: LoggedSet): number => numberOrZero(set.reps);

export const setRpe = (set: LoggedSet): number | null => enteredNumber(set.rpe);

/** The sets that were done. A log's set without the flag was. */
export const loggedSetRows = <Row extends LoggedSet>(sets: readonly Row[] | null | undefined): Row[] =>
  recordsIn(sets).filter((set) => set.completed !== false);

const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);

export const loggedVolumeKg = (sets: Sets): number =>
  sum(loggedSetRows(sets).map((set) => setWeightKg(set) * setReps(set)));

/** The mean effort rating of the sets that carry one. */
export function averageRpe(sets: Sets): number | null {
  const ratings = recordsIn(sets).flatMap((set) => setRpe(set) ?? []);
  return ratings.length > 0 ? roundTo(sum(ratings) / ratings.length, 1) : null;
}

// Ready for use: no screen needs it yet.
export const countExerciseSets = (exercises: Exercises): number =>
  sum(
    recordsIn(exercises).map(
      ({ setRows, setData, sets }) =>
        recordsIn(setRows).length || recordsIn(setData).length || Math.max(0, numberOrZero(sets)),
    ),
  );

interface CountOptions {
  completedOnly?: boolean;
}

// For totals, the fields of a log (`setData`, `weight`) take precedence over a session's (`setRows`, `weightKg`).
function countedSets(exercises: Exercises, { completedOnly = false }: CountOptions): LoggedSet[] {
  return recordsIn(exercises).flatMap(({ setData, setRows }) => {
    const sets = Array.isArray(setData) ? setData : setRows;
    return completedOnly ? loggedSetRows(sets) : recordsIn(sets);
  });
}

// Ready for use: no screen needs it yet.
export const totalVolumeKg = (exercises: Exercises, options: CountOptions = {}): number =>
  roundTo(
    sum(
      countedSets(exercises, options).map((set) => numberOrZero(set.weight ?? set.weightKg) * setReps(set)),
    ),
  );

// Ready for use: no screen needs it yet.
export const totalReps = (exercises: Exercises, options: CountOptions = {}): number =>
  sum(countedSets(exercises, options).map(setReps));

/** The running totals of a live session, where only a set that was checked off counts. */
export function sessionTotals(exercises: Exercises) {
  const planned = recordsIn(exercises).flatMap(setRowsOf);
  const done = planned.filter((set) => set.completed === true);
  return {
    volumeKg: roundTo(loggedVolumeKg(done)),
    loggedSets: done.length,
    plannedSets: planned.length,
    averageRpe: averageRpe(done),
  };
}

// Ready for use: no screen needs it yet.
/** The first set still to do; the last one when all are done. */
export function nextSetIndex(sets: Sets): number {
  const rows = recordsIn(sets);
  const open = rows.findIndex((set) => set.completed !== true);
  return open >= 0 ? open : Math.max(0, rows.length - 1);
}

export function isExerciseComplete(exercise: ExerciseSets): boolean {
  const sets = setRowsOf(exercise);
  return sets.length > 0 && sets.every((set) => set.completed === true);
}

export interface TopSet {
  weightKg: number;
  reps: number;
  rpe: number | null;
}

/** The heaviest set that was done; of equally heavy ones the longest, then the first. */
export function topSetOf(sets: Sets): TopSet | null {
  let top: TopSet | null = null;
  for (const set of loggedSetRows(sets)) {
    const [weightKg, reps] = [setWeightKg(set), setReps(set)];
    if (weightKg <= 0 && reps <= 0) continue;
    if (!top || weightKg > top.weightKg || (weightKg === top.weightKg && reps > top.reps)) {
      top = { weightKg, reps, rpe: setRpe(set) || null };
    }
  }
  return top;
}

const epley = (weight: number, reps: number) => weight * (1 + reps / 30);

/** The estimated one-repetition maximum: the weight that could be lifted once. */
export function estimateOneRepMax(weightKg: unknown, reps: unknown): number | null {
  const [weight, count] = [numberBlankAsZero(weightKg), numberBlankAsZero(reps)];
  if (weight === null || count === null) return null;
  return count <= 1 ? weight : roundTo(epley(weight, count), 1);
}

/** The best estimate over all sets given, done or not. */
export function bestOneRepMax(sets: Sets): number | null {
  // Rounds only the result: a history has thousands of sets, and this runs during a workout.
  let single = -Infinity;
  let estimated = -Infinity;
  for (const set of recordsIn(sets)) {
    const weight = setWeightKg(set);
    const reps = setReps(set);
    if (reps <= 1) single = Math.max(single, weight);
    else estimated = Math.max(estimated, epley(weight, reps));
  }
  const best = Math.max(single, roundTo(estimated, 1));
  return Number.isFinite(best) ? best : null;
}

export const logWorkoutDate = (log: WorkoutLog): Date | null =>
  parseTimestamp(log.workoutDate || log.completedAt || log.createdAt);
