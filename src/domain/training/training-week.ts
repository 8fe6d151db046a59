import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";
import { mondayFirstIndex, shiftedDate, toIsoDate } from "../dates";
import { numberOrZero } from "../numbers";
import { bestsBefore, latestWorkouts } from "./exercise-history";
import { exerciseName } from "./exercise-name";
import { groupedBy, recordsIn } from "./lists";
import type { WorkoutLog } from "./records";
import type { WorkoutSummaryStats } from "./session-summary";
import { loggedSetRows, logWorkoutDate, setRowsOf, setWeightKg } from "./set-maths";

export const DAYS_IN_WEEK = 7;
/** Today and the six days before it. */
export const RECORD_WINDOW_DAYS = 7;
export const MAXIMUM_RECORD_ROWS = 3;

type Logs = readonly WorkoutLog[] | null | undefined;

/** Monday of the date's week at noon, so that whole days can be added even if the clocks change. */
export function weekStartOf(date: Date): Date {
  const monday = shiftedDate(date, -mondayFirstIndex(date));
  monday.setHours(12, 0, 0, 0);
  return monday;
}

export const completedLogs = (logs: Logs): WorkoutLog[] =>
  recordsIn(logs).filter((log) => log.isCompleted !== false && logWorkoutDate(log) !== null);

const newestCompleted = (logs: Logs): { log: WorkoutLog; date: Date }[] =>
  latestWorkouts(completedLogs(logs)).flatMap(({ log, date }) => (date ? { log, date } : []));

/** The completed workouts of each day, newest first. */
export function logsByIsoDate(logs: Logs): Map<DayKey, WorkoutLog[]> {
  const days = groupedBy(newestCompleted(logs), ({ date }) => toIsoDate(date));
  return new Map([...days].map(([day, entries]) => [day, entries.map(({ log }) => log)]));
}

export type DayBowlState = "done" | "today" | "planned" | "missed" | "rest";

export interface WeekBowlDay {
  weekdayIndex: number;
  iso: DayKey;
  date: Date;
  state: DayBowlState;
  isToday: boolean;
  isPlanned: boolean;
  latestLog: WorkoutLog | null;
}

interface WeekInput {
  logsByIso: ReadonlyMap<DayKey, readonly WorkoutLog[]>;
  plannedWeekdayIndexes: readonly number[];
  today?: Date;
}

export function weekBowlStates({
  logsByIso,
  plannedWeekdayIndexes,
  today = new Date(now()),
}: WeekInput): WeekBowlDay[] {
  const todayIso = toIsoDate(today);
  const monday = weekStartOf(today);
  return Array.from({ length: DAYS_IN_WEEK }, (_, weekdayIndex) => {
    const date = shiftedDate(monday, weekdayIndex);
    const iso = toIsoDate(date);
    const isToday = iso === todayIso;
    const isPlanned = plannedWeekdayIndexes.includes(weekdayIndex);
    const latestLog = logsByIso.get(iso)?.[0] ?? null;
    let state: DayBowlState = "rest";
    if (latestLog) state = "done";
    else if (isToday) state = "today";
    else if (isPlanned) state = iso > todayIso ? "planned" : "missed";
    return { weekdayIndex, iso, date, state, isToday, isPlanned, latestLog };
  });
}

export interface RecentRecord {
  exerciseId: string;
  name: string;
  weightKg: number;
  /** The gain over the best before it. */
  deltaKg: number;
  date: Date;
  /** Its weight as a share of the heaviest record shown. */
  shareOfBest: number;
}

/**
 * The heaviest lift of each exercise in a workout. An exercise listed twice counts once, so that it can't beat itself.
 */
function heaviestOf({ exercises }: WorkoutLog) {
  const lifts = recordsIn(exercises).flatMap((entry) => {
    const exerciseId = entry.exerciseId || entry.exercise?.id;
    const weightKg = Math.max(0, ...loggedSetRows(setRowsOf(entry)).map(setWeightKg));
    return exerciseId && weightKg > 0 ? { exerciseId, entry, weightKg } : [];
  });
  const goes = groupedBy(lifts, ({ exerciseId }) => exerciseId).values();
  return [...goes].map((all) => all.reduce((best, next) => (next.weightKg > best.weightKg ? next : best)));
}

/** Whether a weight was lifted in any of these workouts. Then there is a best to beat. */
export const hasLiftedWeight = (logs: Logs): boolean =>
  completedLogs(logs).some((log) => heaviestOf(log).length > 0);

/** The newest weight records of the last days. A first lift is none: it had nothing to beat. */
export function recentPersonalRecords(logs: Logs, locale: string, at = new Date(now())): RecentRecord[] {
  const firstDay = toIsoDate(shiftedDate(at, 1 - RECORD_WINDOW_DAYS));
  const bestKg = new Map<string, number>();
  const records = new Map<string, Omit<RecentRecord, "shareOfBest">>();

  for (const { log, date } of newestCompleted(logs).reverse()) {
    const isRecent = toIsoDate(date) >= firstDay;
    for (const { exerciseId, entry, weightKg } of heaviestOf(log)) {
      const best = bestKg.get(exerciseId);
      if (best !== undefined && weightKg > best && isRecent) {
        const name = exerciseName({ name: entry.exercise?.name ?? entry.name }, locale);
        records.set(exerciseId, { exerciseId, name, weightKg, deltaKg: weightKg - best, date });
      }
      bestKg.set(exerciseId, Math.max(weightKg, best ?? 0));
    }
  }

  const shown = [...records.values()]
    .filter((record) => record.name !== "")
    .sort((a, b) => b.date.getTime() - a.date.getTime())
    .slice(0, MAXIMUM_RECORD_ROWS);
  const heaviest = Math.max(...shown.map((record) => record.weightKg));
  return shown.map((record) => ({ ...record, shareOfBest: record.weightKg / heaviest }));
}

/** The summary of a logged workout. `logs` are searched for the previous bests. */
export function workoutSummaryStatsFromLog(
  log: WorkoutLog,
  title: string,
  locale: string,
  logs: Logs,
): WorkoutSummaryStats {
  const bestOf = bestsBefore(logs, logWorkoutDate(log));
  return {
    title,
    durationSeconds: Math.max(0, numberOrZero(log.duration)) * 60,
    workoutDate: log.workoutDate || log.completedAt || log.createdAt || null,
    exercises: recordsIn(log.exercises).map((entry) => {
      const exerciseId = entry.exerciseId || entry.exercise?.id;
      return {
        name: exerciseName({ name: entry.exercise?.name ?? entry.name }, locale),
        exerciseId,
        bodyPart: entry.exercise?.bodyPart ?? entry.bodyPart ?? null,
        secondaryMuscles: entry.exercise?.secondaryMuscles ?? entry.secondaryMuscles ?? [],
        setRows: setRowsOf(entry),
        previousBestOneRepMax: bestOf(exerciseId),
      };
    }),
  };
}
