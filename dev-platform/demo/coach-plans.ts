import type { Store } from "../store";
import { newRoutine, newRow, programsOf, routinesOf } from "../training";
import { workoutTable } from "../workouts";
import { momentBefore } from "./calendar";
import { fillProgram } from "./training";

const COACH = "user-sara";
const CLIENT = "client-luis";

const LIBRARY = [
  ["start", "Strong start", "dumbbellFullBody"],
  ["split", "Push, pull, legs", "pushPullLegs"],
  ["long", "Twelve weeks of upper and lower body for the advanced, with a barbell", "upperLower"],
  // An empty program.
  ["season", "Spring block", ""],
] as const;

const ROAD: [exerciseId: string, weight: number, reps: (number | string)[]][] = [
  ["exercise-dumbbell-bench-press", 22.5, [10, 10, 8]],
  ["exercise-dumbbell-bent-over-row", 20, [10, 10, 8]],
  ["exercise-dumbbell-goblet-squat", 24, ["8–12", "8–12"]],
];

/** The programs that Sara keeps, and what one of her clients trains: a program of his own, and a workout from her. */
export function fillCoachPlans(store: Store): void {
  for (const [id, title, template] of LIBRARY)
    fillProgram(store, { id: `program-sara-${id}`, title, template, createdById: COACH });
  programsOf(store).update("program-sara-start", { coverImage: "/exercises/filter/dumbel.png" });

  const own = { template: "homeUpper", createdById: CLIENT, assignedToId: CLIENT };
  fillProgram(store, { ...own, id: "program-luis", title: "Between two flights" });

  const time = momentBefore(20, 9);
  const exercises = ROAD.map(([exerciseId, weight, reps], order) =>
    newRow(
      {
        exerciseId,
        restSeconds: 90,
        supersetGroupId: order < 2 ? "road-pair" : null,
        setRows: reps.map((count) => ({ weight, reps: count })),
      },
      order,
    ),
  );
  const workout = newRoutine({
    id: "workout-road",
    name: "Hotel gym",
    description: "Whatever the hotel has: two dumbbells are enough.",
    createdById: COACH,
    assignedToId: CLIENT,
    createdAt: time,
    updatedAt: time,
    exercises,
  });
  routinesOf(store).put(workout);

  workoutTable(store).update(`workout-${CLIENT}-3`, {
    routineId: workout.id,
    exercises: ROAD.map(([exerciseId, weight], order) => ({
      id: `${CLIENT}-road-${order}`,
      exerciseId,
      order,
      sets: 2,
      setData: [10, 9].map((reps) => ({ reps, weight: weight - 2.5, completed: true })),
    })),
  });
}
