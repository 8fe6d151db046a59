import { now } from "@/platform/clock";
import { daysBetween } from "../dates";
import { groupedBy, recordsIn } from "./lists";
import type { WorkoutLog, WorkoutLogExercise } from "./records";
import {
  bestOneRepMax,
  loggedSetRows,
  logWorkoutDate,
  setReps,
  setRowsOf,
  setWeightKg,
  topSetOf,
} from "./set-maths";

type Logs = readonly WorkoutLog[] | null | undefined;

export interface PreviousSet {
  weightKg: number;
  reps: number;
}

interface Performance {
  date: Date | null;
  exercise: WorkoutLogExercise;
}

interface PastFigures {
  top: (PreviousSet & { date: Date | null }) | null;
  /** Lazy: it goes through every set, and a running session doesn't need it. */
  bestOneRepMax: () => number | null;
  sets: readonly PreviousSet[];
}

const NOTHING_PAST: PastFigures = { top: null, bestOneRepMax: () => null, sets: [] };

/** Memoizes a result per list of logs for as long as the list is referenced. The lists are immutable. */
function memoizedByLogs<Result>(compute: (logs: readonly WorkoutLog[]) => Result) {
  const results = new WeakMap<readonly WorkoutLog[], Result>();
  return (logs: Logs): Result => {
    if (!Array.isArray(logs)) return compute([]);
    const known = results.get(logs);
    if (known !== undefined) return known;
    const result = compute(logs);
    results.set(logs, result);
    return result;
  };
}

export const latestWorkouts = <Log extends WorkoutLog>(
  logs: readonly Log[],
): { log: Log; date: Date | null }[] =>
  logs
    .map((log) => ({ log, date: logWorkoutDate(log) }))
    .sort((a, b) => (b.date?.getTime() ?? 0) - (a.date?.getTime() ?? 0));

function figuresOf(performances: readonly Performance[]): PastFigures {
  let best: number | null | undefined;
  const readBest = () => {
    best ??= bestOneRepMax(performances.flatMap(({ exercise }) => setRowsOf(exercise)));
    return best;
  };
  for (const { date, exercise } of performances) {
    const sets = setRowsOf(exercise);
    const top = topSetOf(sets);
    if (!top) continue;
    const done = loggedSetRows(sets).map((set) => ({ weightKg: setWeightKg(set), reps: setReps(set) }));
    return {
      top: { weightKg: top.weightKg, reps: top.reps, date },
      bestOneRepMax: readBest,
      sets: done.filter((set) => set.weightKg > 0 || set.reps > 0),
    };
  }
  return { ...NOTHING_PAST, bestOneRepMax: readBest };
}

// A session reads every exercise on each render, so the logs are sorted and grouped only once.
const pastOf = memoizedByLogs((logs) => {
  const performances = groupedBy(
    latestWorkouts(recordsIn(logs)).flatMap(({ log, date }) =>
      recordsIn(log.exercises).map((exercise): Performance => ({ date, exercise })),
    ),
    ({ exercise }) => exercise.exerciseId || exercise.exercise?.id,
  );
  const figures = new Map<string, PastFigures>();
  return (exerciseId: string | null | undefined): PastFigures => {
    const done = exerciseId ? performances.get(exerciseId) : undefined;
    if (!exerciseId || !done) return NOTHING_PAST;
    const past = figures.get(exerciseId) ?? figuresOf(done);
    figures.set(exerciseId, past);
    return past;
  };
});

/**
 * The last top set of an exercise and its best estimated one-repetition maximum. The maximum includes planned sets that
 * weren't done: to find records, pass `withLoggedSetsOnly(logs)`.
 */
export function previousExerciseStats(logs: Logs, exerciseId: string | null | undefined, at = now()) {
  const { top, bestOneRepMax: readBest } = pastOf(logs)(exerciseId);
  return {
    weightKg: top?.weightKg ?? null,
    reps: top?.reps ?? null,
    daysAgo: daysBetween(top?.date, at),
    bestOneRepMax: readBest(),
  };
}

/** The sets done when the exercise was last performed with any weight or repetitions. */
export const previousSetRows = (logs: Logs, exerciseId: string | null | undefined): readonly PreviousSet[] =>
  pastOf(logs)(exerciseId).sets;

const withLoggedSets = (exercise: WorkoutLogExercise): WorkoutLogExercise => {
  const sets = setRowsOf(exercise);
  return sets.some(({ completed }) => completed === false)
    ? { ...exercise, setRows: null, setData: loggedSetRows(sets) }
    : exercise;
};

/** The logs without the sets that were planned but not done, so that those hide no record. */
export const withLoggedSetsOnly = memoizedByLogs((logs): readonly WorkoutLog[] =>
  recordsIn(logs).map((log) => ({ ...log, exercises: recordsIn(log.exercises).map(withLoggedSets) })),
);

/**
 * Returns a lookup of each exercise's best one-repetition maximum before a moment, which a new record has to exceed.
 * `logs` is null while not all of them are known: then nothing is a record.
 */
export function bestsBefore(logs: Logs, moment: Date | null) {
  const start = moment?.getTime() ?? 0;
  const earlier =
    logs && withLoggedSetsOnly(logs).filter((log) => (logWorkoutDate(log)?.getTime() ?? 0) < start);
  return (exerciseId: string | null | undefined): number | null | undefined =>
    earlier ? previousExerciseStats(earlier, exerciseId).bestOneRepMax : undefined;
}
