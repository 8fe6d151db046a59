import { numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import type { LocalizedText, Numeric } from "../records";
import { latestWorkouts } from "./exercise-history";
import { recordsIn } from "./lists";
import type { LoggedSet, WorkoutLog } from "./records";
import {
  averageRpe,
  bestOneRepMax,
  loggedSetRows,
  loggedVolumeKg,
  setReps,
  setRowsOf,
  topSetOf,
} from "./set-maths";

export interface SummaryExercise {
  name: string;
  exerciseId?: string;
  bodyPart: string | null;
  secondaryMuscles: readonly string[];
  /** Done and open sets alike. */
  setRows: readonly LoggedSet[];
  /** Null for a new exercise; undefined if it is unknown, and then nothing is a record. */
  previousBestOneRepMax: Numeric | undefined;
}

/** The figures of a finished workout, from its session or from its log. */
export interface WorkoutSummaryStats {
  title: string;
  durationSeconds: number;
  workoutDate: string | null;
  exercises: readonly SummaryExercise[];
}

function exerciseSummary({ exerciseId, name, setRows, previousBestOneRepMax }: SummaryExercise) {
  const sets = loggedSetRows(setRows);
  const oneRepMax = bestOneRepMax(sets);
  const previousBest = numberBlankAsZero(previousBestOneRepMax);
  return {
    key: exerciseId || name,
    name,
    setCount: sets.length,
    repCount: sets.reduce((reps, set) => reps + setReps(set), 0),
    volumeKg: roundTo(loggedVolumeKg(sets)),
    topSet: topSetOf(sets),
    averageRpe: averageRpe(sets),
    oneRepMax,
    isPersonalRecord: oneRepMax !== null && previousBest !== null && oneRepMax > previousBest,
  };
}

export type ExerciseSummary = ReturnType<typeof exerciseSummary>;

export function buildSessionSummary(stats: WorkoutSummaryStats | null | undefined) {
  const exercises = recordsIn(stats?.exercises)
    .map(exerciseSummary)
    .filter((exercise) => exercise.setCount > 0);
  const total = (figure: "volumeKg" | "setCount" | "repCount") =>
    exercises.reduce((sum, exercise) => sum + exercise[figure], 0);
  return {
    durationSeconds: numberOrZero(stats?.durationSeconds),
    tonnageKg: total("volumeKg"),
    setCount: total("setCount"),
    repCount: total("repCount"),
    prCount: exercises.filter((exercise) => exercise.isPersonalRecord).length,
    exercises,
  };
}

export interface SessionHistoryRow {
  id: string | undefined;
  name: LocalizedText;
  date: Date | null;
  tonnageKg: number;
}

/** The latest workouts, newest first. */
export const sessionHistoryRows = (
  logs: readonly WorkoutLog[] | null | undefined,
  { limit = 5, excludeId = null }: { limit?: number; excludeId?: string | null } = {},
): SessionHistoryRow[] =>
  latestWorkouts(recordsIn(logs))
    .filter(({ log }) => !excludeId || log.id !== excludeId)
    .slice(0, limit)
    .map(({ log, date }) => ({
      id: log.id,
      name: log.routine?.name || log.name || null,
      date,
      tonnageKg: roundTo(
        recordsIn(log.exercises).reduce((kg, exercise) => kg + loggedVolumeKg(setRowsOf(exercise)), 0),
      ),
    }));
