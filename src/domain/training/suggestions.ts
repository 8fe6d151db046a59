import { mondayFirstIndex } from "../dates";
import { recordsIn } from "./lists";
import type { Exercise, Routine } from "./records";
import { dayIndexOf } from "./training-form";

const MOST_SUGGESTIONS = 12;

/** The workout that a suggested exercise joins: one that the client was given, else an own one, else any. */
export function workoutToExtend(
  routines: readonly Routine[],
  userId: string | null | undefined,
): Routine | null {
  const workouts = routines.filter(({ isTemplate }) => isTemplate !== true);
  return (
    workouts.find(({ assignedToId }) => Boolean(userId) && assignedToId === userId) ??
    workouts.find(({ createdById }) => Boolean(userId) && createdById === userId) ??
    workouts[0] ??
    routines[0] ??
    null
  );
}

/** Exercises that the workout lacks and that weren't dismissed. */
export function suggestedExercises(
  pool: readonly Exercise[],
  workout: Routine | null,
  dismissedIds: ReadonlySet<string>,
): (Exercise & { id: string })[] {
  const present = new Set(
    recordsIn(workout?.exercises).map(({ exerciseId, exercise }) => exerciseId || exercise?.id),
  );
  const fitting = pool.flatMap((exercise) => (exercise.id ? [{ ...exercise, id: exercise.id }] : []));
  return fitting.filter(({ id }) => !present.has(id) && !dismissedIds.has(id)).slice(0, MOST_SUGGESTIONS);
}

/** The weekday that an exercise is added to: today's, where something is planned for it, else the week's first. */
export function weekdayToExtend(workout: Routine, today: Date): number {
  const planned = recordsIn(workout.exercises).map(dayIndexOf);
  const weekday = mondayFirstIndex(today);
  if (planned.length === 0) return 0;
  return planned.includes(weekday) ? weekday : Math.min(...planned);
}
