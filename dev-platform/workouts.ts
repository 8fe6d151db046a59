import type { WorkoutLog } from "@/domain/training/records";
import type { Store } from "./store";
import { exerciseSummary, exercisesOf, routinesOf } from "./training";

export type StoredWorkout = WorkoutLog & {
  id: string;
  clientId: string;
  workoutDate: string;
  createdAt: string;
  updatedAt?: string;
};

export const workoutTable = (store: Store) => store.table<StoredWorkout>("workouts");

/** A person's workouts, newest first, with the names and muscles that their readers need. */
export function workoutsOf(store: Store, clientId: string): StoredWorkout[] {
  return workoutTable(store)
    .filter((log) => log.clientId === clientId)
    .sort((a, b) => b.workoutDate.localeCompare(a.workoutDate))
    .map((log) => shownWorkout(store, log));
}

export function shownWorkout(store: Store, log: StoredWorkout): StoredWorkout {
  const exercises = exercisesOf(store);
  const routine = routinesOf(store).getWithDeleted(log.routineId ?? "");
  return {
    ...log,
    routine: routine ? { id: routine.id, name: routine.name } : null,
    exercises: (log.exercises ?? []).map((row) => {
      const exercise = exerciseSummary(exercises.getWithDeleted(row.exerciseId ?? ""));
      return { ...row, exercise: exercise ?? row.exercise ?? null };
    }),
  };
}
