import type { AllFields } from "../all-fields";
import { clamp, enteredNumber, numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import type { LocalizedText, Numeric } from "../records";
import { hasValue } from "../values";
import { exerciseAnimation, exerciseThumbnail } from "./exercise-pictures";
import { recordsIn } from "./lists";
import { DEFAULT_SET_COUNT, planNotesOf } from "./planned-sets";
import type { Exercise, LoggedSet, RepRange, RoutineExercise, SetRow, WorkoutLogExercise } from "./records";
import { DEFAULT_REST_SECONDS, setRpe } from "./set-maths";

const MAX_SETS = 12;

/** One set of a running workout, with its numbers as they are entered. */
export interface SessionSetRow {
  localId: string;
  reps: string | number;
  weightKg: string | number;
  /** The same as `weightKg`. */
  weight: string | number;
  rpe: number | null;
  completed: boolean;
}

export interface SessionExercise {
  key: string;
  exerciseId: string;
  exerciseName: LocalizedText;
  name: LocalizedText;
  bodyPart: string;
  secondaryMuscles: readonly string[];
  equipment: string;
  thumbnail: string | null;
  /** The same as `thumbnail`. */
  thumbnailUrl: string | null;
  animationUrl: string | null;
  restSeconds: string;
  targetSets: number;
  targetReps: string;
  targetRpe: number | null;
  order: number;
  setRows: SessionSetRow[];
}

type PlannedSetRow = SetRow & { weightKg?: Numeric };

/** A row to perform: of a routine as stored, or as the training form has read it. */
export interface SessionRoutineRow extends Omit<RoutineExercise, "setRows"> {
  exerciseName?: LocalizedText;
  bodyPart?: string | null;
  secondaryMuscles?: readonly string[] | null;
  equipment?: string | null;
  thumbnailUrl?: string | null;
  thumbnail?: string | null;
  animationUrl?: string | null;
  weightKg?: Numeric;
  weight?: Numeric;
  targetRpe?: Numeric;
  rpe?: Numeric;
  setRows?: readonly PlannedSetRow[] | null;
}

export interface SessionRoutine {
  id?: string | null;
  programId?: string | null;
  name?: LocalizedText;
  dayOfWeek?: number | null;
  exercises?: readonly SessionRoutineRow[] | null;
}

/** The number that a planned text begins with: 8 of "8–12", nothing of "max". A set counts only numbers. */
const plannedNumber = (text: string): string => /\d+([.,]\d+)?/.exec(text)?.[0].replace(",", ".") ?? "";

const firstText = (...values: unknown[]): string => String(values.find(hasValue) ?? "");

function plannedSetCount(row: SessionRoutineRow): number {
  const planned = recordsIn(row.setRows).length;
  if (planned > 0) return Math.min(planned, MAX_SETS);
  const sets = numberOrZero(row.sets);
  return sets > 0 ? clamp(roundTo(sets), 1, MAX_SETS) : DEFAULT_SET_COUNT;
}

function plannedRepsText({ reps }: SessionRoutineRow): string {
  if (reps === null || typeof reps !== "object") return firstText(reps);
  const { min, value, max }: RepRange = Array.isArray(reps) ? { value: reps[0] } : reps;
  return firstText(min, value, max);
}

function plannedRpe(row: SessionRoutineRow): number | null {
  const { rpe, targetRpe } = planNotesOf(row);
  const ratings = [row.targetRpe, row.rpe, rpe, targetRpe].map(numberOrZero);
  return ratings.find((rating) => rating > 0) ?? null;
}

function setsToDo(row: SessionRoutineRow, position: number, targetReps: string): SessionSetRow[] {
  const planned: readonly PlannedSetRow[] = recordsIn(row.setRows);
  const targets: readonly PlannedSetRow[] = recordsIn(planNotesOf(row).setTargets);
  const baseWeight = firstText(planned[0]?.weightKg, row.weightKg, row.weight);
  return Array.from({ length: plannedSetCount(row) }, (_, index) => {
    const source = planned[index] ?? targets[index];
    // A missing weight defaults to the row's; an empty text means no weight.
    const weight = plannedNumber(firstText(source?.weightKg, source?.weight ?? baseWeight));
    return {
      localId: `set-${position}-${index}`,
      reps: plannedNumber(firstText(source?.reps, targetReps)),
      weightKg: weight,
      weight,
      rpe: null,
      completed: false,
    };
  });
}

function sessionExercise(row: SessionRoutineRow, position: number): SessionExercise {
  const exercise: Exercise = row.exercise ?? {};
  const exerciseId = firstText(row.exerciseId, exercise.id);
  const thumbnail = exerciseThumbnail(exercise) || row.thumbnailUrl || row.thumbnail || null;
  const targetReps = firstText(recordsIn(row.setRows)[0]?.reps, plannedRepsText(row));
  return {
    key: row.id || row.localId || `${exerciseId}-${position}`,
    exerciseId,
    exerciseName: row.exerciseName || exercise.name || "",
    name: exercise.name || row.exerciseName || "",
    bodyPart: row.bodyPart || exercise.bodyPart || "",
    // The library names a single muscle as plain text here and there.
    secondaryMuscles: [row.secondaryMuscles, exercise.secondaryMuscles].find(Array.isArray) ?? [],
    equipment: row.equipment || exercise.equipment || "",
    thumbnail,
    thumbnailUrl: thumbnail,
    animationUrl: exerciseAnimation(exercise) || row.animationUrl || null,
    restSeconds: firstText(row.restSeconds, DEFAULT_REST_SECONDS),
    targetSets: plannedSetCount(row),
    targetReps,
    targetRpe: plannedRpe(row),
    order: enteredNumber(row.order) ?? position,
    setRows: setsToDo(row, position, targetReps),
  };
}

/** The exercises with which a workout starts. */
export const buildSessionExercises = (routine: SessionRoutine | null | undefined): SessionExercise[] =>
  recordsIn(routine?.exercises)
    .map(sessionExercise)
    .filter((exercise) => exercise.exerciseId !== "");

interface DraftSet extends Omit<Partial<SessionSetRow>, "reps" | "weight" | "weightKg"> {
  reps?: Numeric;
  weight?: Numeric;
  weightKg?: Numeric;
}

export interface DraftExercise extends Omit<SessionExercise, "restSeconds" | "setRows"> {
  restSeconds?: Numeric;
  setRows?: readonly DraftSet[] | null;
  setData?: readonly DraftSet[] | null;
}

/** The exercises of an interrupted workout, restored from its draft. */
export const sessionExercisesFromDraft = (
  exercises: readonly DraftExercise[] | null | undefined,
): SessionExercise[] =>
  recordsIn(exercises).map((exercise) => ({
    ...exercise,
    restSeconds: firstText(exercise.restSeconds, DEFAULT_REST_SECONDS),
    setRows: recordsIn(exercise.setData ?? exercise.setRows).map((set, index) => {
      const weight = set.weight ?? set.weightKg ?? "";
      return {
        localId: set.localId ?? `set-draft-${index}`,
        reps: set.reps ?? "",
        weightKg: weight,
        weight,
        rpe: set.rpe ?? null,
        completed: Boolean(set.completed),
      };
    }),
  }));

/** The plan of a workout, rebuilt from its draft to resume it after its routine was deleted. */
export const plannedFromDraft = (
  exercises: readonly DraftExercise[] | null | undefined,
  dayOfWeek: number | null,
): RoutineExercise[] =>
  sessionExercisesFromDraft(exercises).map(
    ({ key, exerciseId, setRows, restSeconds, order, ...exercise }) => {
      const { name, bodyPart, secondaryMuscles, equipment, thumbnail } = exercise;
      const muscles = { bodyPart, secondaryMuscles: [...secondaryMuscles] };
      return {
        id: key,
        exerciseId,
        exercise: { id: exerciseId, name, equipment, imageUrl: thumbnail, ...muscles },
        sets: setRows.length,
        restSeconds,
        order,
        dayOfWeek,
      };
    },
  );

/** Updates the names and pictures of a restored session from its routine; the sets stay. */
export function refreshSessionExerciseDetails(
  exercises: readonly SessionExercise[],
  routine: SessionRoutine | null | undefined,
): SessionExercise[] {
  const fresh = new Map(buildSessionExercises(routine).map((exercise) => [exercise.exerciseId, exercise]));
  return recordsIn(exercises).map((exercise) => {
    const now = fresh.get(exercise.exerciseId);
    if (!now) return exercise;
    return {
      ...exercise,
      exerciseName: now.exerciseName || exercise.exerciseName,
      name: now.name || exercise.name,
      bodyPart: now.bodyPart || exercise.bodyPart,
      thumbnail: now.thumbnail || exercise.thumbnail,
      thumbnailUrl: now.thumbnailUrl || exercise.thumbnailUrl,
      animationUrl: now.animationUrl || exercise.animationUrl,
    };
  });
}

// The callers have already ruled out invalid numbers and cleared hidden weights. A zero is sent as it was entered.
const sentNumber = (value: string | number): Numeric => {
  const number = value === "" ? null : numberBlankAsZero(value);
  return number === 0 ? value : number;
};

const loggedSet = (set: SessionSetRow): AllFields<LoggedSet, "weightKg"> => ({
  reps: sentNumber(set.reps ?? ""),
  weight: sentNumber(set.weightKg ?? set.weight ?? ""),
  rpe: setRpe(set),
  completed: Boolean(set.completed),
});

/** The exercises of the finished workout's log. Sets that were planned but not done are marked as such. */
export const sessionPayloadExercises = (
  exercises: readonly SessionExercise[] | null | undefined,
): WorkoutLogExercise[] =>
  recordsIn(exercises).flatMap(({ exerciseId, name, order, bodyPart, setRows, ...exercise }) => {
    const kept = recordsIn(setRows).filter(
      (set) => set.completed || [set.reps, set.weightKg, set.weight].some(hasValue),
    );
    if (kept.length === 0) return [];
    const muscles = {
      bodyPart: bodyPart || null,
      secondaryMuscles: Array.isArray(exercise.secondaryMuscles) ? [...exercise.secondaryMuscles] : [],
    };
    const logged: AllFields<WorkoutLogExercise, "id" | "name" | "sets" | "setRows"> = {
      exerciseId,
      order,
      ...muscles,
      // Normally added by the server: a log stored on the phone has to include it.
      exercise: { id: exerciseId, name, imageUrl: exercise.thumbnail, ...muscles },
      setData: kept.map(loggedSet),
    };
    return logged;
  });
