import { type RecoveryGroup, recoveryGroup } from "@/domain/day/muscle-groups";
import type { Translate } from "@/i18n/translate";
import { numberOrZero, roundTo } from "../numbers";
import { bodyPartLabelKey } from "./exercise-taxonomy";
import { groupedBy, recordsIn } from "./lists";
import type { WorkoutLogExercise } from "./records";
import { type ExerciseSets, loggedSetRows, setRowsOf } from "./set-maths";

interface Trained {
  bodyPart?: string | null;
  secondaryMuscles?: readonly string[] | null;
}

/** An exercise row of a routine, a session or a log, with its muscles in `exercise` or in the row itself. */
export interface MuscleRow extends Trained {
  exercise?: Trained | null;
}

type Rows = readonly MuscleRow[] | null | undefined;

const bodyPartOf = (row: MuscleRow): string | null => row.exercise?.bodyPart || row.bodyPart || null;

const primaryGroupOf = (row: MuscleRow): RecoveryGroup | null => recoveryGroup(bodyPartOf(row));

function secondaryGroupsOf(row: MuscleRow): RecoveryGroup[] {
  const muscles = row.secondaryMuscles ?? row.exercise?.secondaryMuscles;
  return Array.isArray(muscles) ? muscles.flatMap((muscle) => recoveryGroup(muscle) ?? []) : [];
}

/** The body part of most rows; of equally frequent ones the first. */
export function dominantBodyPart(rows: Rows): string | null {
  const byPart = [...groupedBy(recordsIn(rows).filter(bodyPartOf), bodyPartOf)];
  return byPart.sort(([, a], [, b]) => b.length - a.length)[0]?.[0] ?? null;
}

export const sessionMuscleGroups = (rows: Rows): RecoveryGroup[] => [
  ...new Set(recordsIn(rows).flatMap((row) => primaryGroupOf(row) ?? [])),
];

/** The exercises of which at least one set was done. */
export const trainedExercisesOf = <Row extends ExerciseSets>(
  exercises: readonly Row[] | null | undefined,
): Row[] => recordsIn(exercises).filter((exercise) => loggedSetRows(setRowsOf(exercise)).length > 0);

type LoggedExercises = readonly WorkoutLogExercise[] | null | undefined;

/** The exercises done in a logged workout. The log also lists those that were planned and then left out. */
export const exercisesDoneIn = (exercises: LoggedExercises): WorkoutLogExercise[] =>
  recordsIn(exercises).filter(
    (row) => setRowsOf(row).length === 0 || loggedSetRows(setRowsOf(row)).length > 0,
  );

/** The muscles that a workout of the past has tired. */
export const musclesWorkedIn = (exercises: LoggedExercises): Trained[] =>
  exercisesDoneIn(exercises).map(({ exercise, bodyPart, secondaryMuscles }) => ({
    bodyPart: bodyPart ?? exercise?.bodyPart,
    secondaryMuscles: secondaryMuscles ?? exercise?.secondaryMuscles,
  }));

export interface MuscleState {
  bucket: "fatigued" | "moderate";
  isSecondary: boolean;
}

/** The muscle map of a session: a group that is primary in one exercise and secondary in another counts as primary. */
export function sessionMuscleStates(rows: Rows): Partial<Record<RecoveryGroup, MuscleState>> {
  const states: Partial<Record<RecoveryGroup, MuscleState>> = {};
  for (const row of recordsIn(rows)) {
    const primary = primaryGroupOf(row);
    if (primary) states[primary] = { bucket: "fatigued", isSecondary: false };
    for (const group of secondaryGroupsOf(row)) states[group] ??= { bucket: "moderate", isSecondary: true };
  }
  return states;
}

/** "Chest · Back +2" */
export function muscleGroupsLine(groups: readonly string[], t: Translate, most = 3): string {
  const names = groups.slice(0, most).map((group) => t(bodyPartLabelKey(group)));
  const hidden = groups.length - names.length;
  return names.join(" · ") + (hidden > 0 ? ` ${t("app.fitness.moreMuscles", { count: hidden })}` : "");
}

const MINUTES_PER_EXERCISE = 8;
const SHORTEST_MINUTES = 20;

/** How long a session takes: as planned, else about as long as its exercises need. */
export function sessionMinutes(durationMinutes: unknown, exerciseCount = 0): number | null {
  const planned = numberOrZero(durationMinutes);
  if (planned > 0) return roundTo(planned);
  return exerciseCount ? Math.max(SHORTEST_MINUTES, exerciseCount * MINUTES_PER_EXERCISE) : null;
}
