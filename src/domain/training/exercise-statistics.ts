import { tField } from "@/i18n/translate";
import { parseTimestamp } from "../dates";
import { roundTo } from "../numbers";
import { latestWorkouts } from "./exercise-history";
import { recordsIn } from "./lists";
import type { ExerciseHistoryRow, WorkoutLog, WorkoutLogExercise } from "./records";
import { exercisesDoneIn } from "./session-muscles";
import {
  estimateOneRepMax,
  loggedSetRows,
  logWorkoutDate,
  setReps,
  setRowsOf,
  setWeightKg,
} from "./set-maths";
import { completedLogs } from "./training-week";

// What an exercise's own page shows of all the workouts in which it was done.

export interface HistorySet {
  /** Unique within a history. */
  key: string;
  number: number;
  weightKg: number;
  reps: number;
  volumeKg: number;
  /** Whole kilograms; null for a set without weight. */
  oneRepMax: number | null;
}

export interface HistorySession {
  id: string | number;
  workoutName: string | null;
  date: Date;
  sets: HistorySet[];
}

function setsOf(row: ExerciseHistoryRow): HistorySet[] {
  const sets = loggedSetRows(setRowsOf(row)).map((set, index): HistorySet => {
    const [weightKg, reps] = [setWeightKg(set), setReps(set)];
    const estimate = weightKg > 0 && reps > 0 ? estimateOneRepMax(weightKg, reps) : null;
    return {
      key: `${row.id}-${index}`,
      number: index + 1,
      weightKg,
      reps,
      volumeKg: weightKg * reps,
      oneRepMax: estimate === null ? null : roundTo(estimate),
    };
  });
  // Filtered after numbering, so that the sets keep their numbers from the workout.
  return sets.filter(({ reps }) => reps > 0);
}

/** The workouts with at least one set done, newest first. */
export const historySessions = (
  rows: readonly ExerciseHistoryRow[] | null | undefined,
  language = "en",
): HistorySession[] =>
  recordsIn(rows)
    .flatMap((row): HistorySession[] => {
      const date = parseTimestamp(row.workoutDate);
      const sets = setsOf(row);
      if (!date || sets.length === 0) return [];
      return [{ id: row.id ?? "", workoutName: tField(row.workoutName, language) || null, date, sets }];
    })
    .sort((a, b) => b.date.getTime() - a.date.getTime());

const exerciseIdOf = ({ exerciseId, exercise }: WorkoutLogExercise) => exerciseId || exercise?.id;

/** The ids of the exercises done in these workouts, the latest first, without duplicates. */
export const performedExerciseIds = (logs: readonly WorkoutLog[] | null | undefined): string[] => [
  ...new Set(
    latestWorkouts(completedLogs(logs)).flatMap(({ log }) =>
      exercisesDoneIn(log.exercises).flatMap((row) => exerciseIdOf(row) ?? []),
    ),
  ),
];

/** The history of an exercise, extracted from whole workouts: one row for each that contains it. */
export const historyRowsOf = (
  logs: readonly WorkoutLog[] | null | undefined,
  exerciseId: string,
): ExerciseHistoryRow[] =>
  completedLogs(logs).flatMap((log) => {
    const done = recordsIn(log.exercises).filter((row) => exerciseIdOf(row) === exerciseId);
    if (done.length === 0) return [];
    return [
      {
        id: log.id,
        workoutName: log.routine?.name ?? log.name ?? null,
        workoutDate: logWorkoutDate(log)?.toISOString(),
        setRows: done.flatMap(setRowsOf),
      },
    ];
  });

export const MEDAL_METRICS = ["oneRepMax", "weightKg", "volumeKg", "reps"] as const;
export type MedalMetric = (typeof MEDAL_METRICS)[number];

export const MEDAL_GOLD = 1;
export const MEDAL_SILVER = 2;
export const MEDAL_BRONZE = 3;

export interface SetMedal {
  metric: MedalMetric;
  rank: number;
}

export type MedalsBySetKey = ReadonlyMap<string, readonly SetMedal[]>;

const oldestFirst = (sessions: readonly HistorySession[]): HistorySession[] =>
  [...sessions].sort((a, b) => a.date.getTime() - b.date.getTime());

/** For each metric a medal for the three best values, each to the set that reached it first. */
export function setMedals(sessions: readonly HistorySession[]): MedalsBySetKey {
  const sets = oldestFirst(sessions).flatMap((session) => session.sets);
  const medals = new Map<string, SetMedal[]>();
  for (const metric of MEDAL_METRICS) {
    const values = new Set(sets.map((set) => set[metric] ?? 0).filter((value) => value > 0));
    const podium = [...values].sort((a, b) => b - a).slice(0, MEDAL_BRONZE);
    for (const [place, value] of podium.entries()) {
      const first = sets.find((set) => set[metric] === value);
      if (first) medals.set(first.key, [...(medals.get(first.key) ?? []), { metric, rank: place + 1 }]);
    }
  }
  return medals;
}

export interface PersonalRecord {
  value: number;
  date: Date;
}

export interface SetRecord extends PersonalRecord {
  set: HistorySet;
}

export interface PersonalRecords extends Record<MedalMetric, SetRecord | null> {
  sessionVolumeKg: PersonalRecord | null;
  sessionCount: number;
}

/** The greatest value above zero; of equal ones the first. */
const greatest = <Candidate extends PersonalRecord>(candidates: readonly Candidate[]): Candidate | null =>
  candidates.reduce<Candidate | null>(
    (best, candidate) => (candidate.value > (best?.value ?? 0) ? candidate : best),
    null,
  );

const bestOf = (sessions: readonly HistorySession[], metric: MedalMetric): SetRecord | null =>
  greatest(sessions.flatMap(({ date, sets }) => sets.map((set) => ({ value: set[metric] ?? 0, date, set }))));

/** Expects the sessions newest first: of equal values the newest counts as the record. */
export const personalRecords = (sessions: readonly HistorySession[]): PersonalRecords => ({
  oneRepMax: bestOf(sessions, "oneRepMax"),
  weightKg: bestOf(sessions, "weightKg"),
  volumeKg: bestOf(sessions, "volumeKg"),
  reps: bestOf(sessions, "reps"),
  sessionVolumeKg: greatest(
    sessions.map(({ date, sets }) => ({ date, value: sets.reduce((sum, set) => sum + set.volumeKg, 0) })),
  ),
  sessionCount: sessions.length,
});

export interface ProgressPoint {
  date: Date;
  oneRepMax: number;
  weightKg: number;
}

/** The best of each session, oldest first. */
export const progressSeries = (sessions: readonly HistorySession[]): ProgressPoint[] =>
  oldestFirst(sessions).map(({ date, sets }) => ({
    date,
    oneRepMax: Math.max(0, ...sets.map((set) => set.oneRepMax ?? 0)),
    weightKg: Math.max(0, ...sets.map((set) => set.weightKg)),
  }));
