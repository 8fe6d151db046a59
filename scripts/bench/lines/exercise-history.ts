import {
  previousExerciseStats,
  previousSetRows,
  withLoggedSetsOnly,
} from "../../../src/domain/training/exercise-history";
import { type Line, milliseconds } from "../line";

const EXERCISES = Array.from({ length: 12 }, (_, index) => `exercise-${index}`);

const workouts = () =>
  Array.from({ length: 500 }, (_, day) => ({
    id: `log-${day}`,
    workoutDate: new Date(2026, 0, 1 + day, 18).toISOString(),
    exercises: EXERCISES.slice(0, 6).map((exerciseId, index) => ({
      id: `${day}-${index}`,
      exerciseId,
      setData: [1, 2, 3, 4].map((setNumber) => ({
        setNumber,
        reps: 8,
        weight: 40 + (day % 20),
        completed: true,
      })),
    })),
  }));

export const exerciseHistory: Line = {
  name: "earlier sets of 12 exercises over 500 workouts",
  unit: "ms",
  limit: 16,
  measure: async () => {
    const logs = workouts();
    return {
      app: await milliseconds(() => {
        const lifted = withLoggedSetsOnly(logs);
        for (const id of EXERCISES) {
          previousExerciseStats(lifted, id);
          previousSetRows(logs, id);
        }
      }),
    };
  },
};
