import type { RoutineExercisePayload } from "@/domain/training/training-form";
import { ALL_ALLOWED, permissionsOf } from "../coaching";
import type { Store } from "../store";
import { newRoutine, newRow, newSet, routinesOf } from "../training";
import { workoutTable } from "../workouts";
import { momentBefore } from "./calendar";
import { fillProgram } from "./training";

type Planned = [exerciseId: string, weightKg: number, reps: number[], restSeconds?: number];

const WEEK: { name: string; rows: Planned[] }[] = [
  {
    name: "Push",
    rows: [
      ["exercise-dumbbell-bench-press", 14, [10, 10, 8]],
      ["exercise-dumbbell-seated-shoulder-press", 8, [12, 10], 60],
    ],
  },
  {
    name: "Pull",
    rows: [
      ["exercise-dumbbell-bent-over-row", 12, [10, 10, 10]],
      ["exercise-dumbbell-hammer-curl", 7, [12, 12], 60],
    ],
  },
  { name: "Legs", rows: [["exercise-dumbbell-goblet-squat", 16, [15, 12, 10, 8], 120]] },
];

const asSaved =
  (dayOfWeek: number) =>
  ([exerciseId, weightKg, reps, restSeconds = 90]: Planned): Omit<RoutineExercisePayload, "order"> => ({
    exerciseId,
    sets: reps.length,
    reps: { min: reps[0] ?? 0, max: reps[0] ?? 0 },
    restSeconds,
    dayOfWeek,
    notes: { targetWeightKg: weightKg, setTargets: reps.map((count) => ({ weightKg, reps: count })) },
  });

/** What a client without a coach has made beside the program that they follow. */
export function fillOwnTraining(store: Store, clientId: string): void {
  const time = momentBefore(75, 9);
  const times = { createdAt: time, updatedAt: time };
  const exercises = WEEK.flatMap(({ rows }, day) => rows.map(asSaved(day))).map(newRow);
  routinesOf(store).put(
    newRoutine({
      ...times,
      id: `week-${clientId}`,
      name: "Week on the road",
      createdById: clientId,
      durationWeeks: 4,
      daysPerWeek: WEEK.length,
      sessionNames: WEEK.map(({ name }) => name),
      exercises,
    }),
  );

  const shared = { template: "homeUpper", createdById: clientId };
  fillProgram(store, { ...shared, id: "program-waiting", title: "No equipment", review: "pending_review" });
  fillProgram(store, { ...shared, id: "program-rejected", title: "Lunch break", review: "rejected" });
}

/** A pair of exercises without a rest between them, and one whose reps fall from set to set. */
export function varyDay(store: Store, routineId: string): void {
  const routine = routinesOf(store).get(routineId);
  const exercises = (routine?.exercises ?? []).map((row, index) => ({
    ...row,
    ...(index < 2 && { supersetGroupId: `${routineId}-pair` }),
    ...(index === 2 && {
      setRows: [12, 10, 8].map((reps, place) => newSet({ reps, weight: row.setRows[0]?.weight }, place)),
    }),
  }));
  routinesOf(store).update(routineId, { exercises });
}

/** Makes two exercises of the last workout personal bests. */
export function beatBests(store: Store, clientId: string): void {
  const workouts = workoutTable(store);
  const [newest] = workouts
    .filter((log) => log.clientId === clientId)
    .sort((a, b) => b.workoutDate.localeCompare(a.workoutDate));
  if (!newest) return;
  const exercises = newest.exercises?.map((row, index) => ({
    ...row,
    setData: row.setData?.map((set, place) =>
      index < 2 && place === 0 ? { ...set, weight: Number(set.weight) + 2.5 * (index + 1) } : set,
    ),
  }));
  workouts.update(newest.id, { exercises });
}

/** Training days from Monday on, with reps as a coach writes them down. */
const COACHED_WEEK: Record<number, [exerciseId: string, reps: string[]][]> = {
  0: [
    ["exercise-dumbbell-goblet-squat", ["8–12", "8–12", "8–12"]],
    ["exercise-plank", ["max", "max"]],
  ],
  2: [["exercise-dumbbell-bench-press", ["10", "10", "8"]]],
  4: [["exercise-dumbbell-bent-over-row", ["12", "10"]]],
};

/** A weekly workout from the coach, in which no exercise may be swapped. */
export function fillCoachedWeek(store: Store, clientId: string, coachId: string): void {
  const time = momentBefore(20, 9);
  const exercises = Object.entries(COACHED_WEEK).flatMap(([day, rows]) =>
    rows.map(([exerciseId, reps]) => ({
      exerciseId,
      dayOfWeek: Number(day),
      restSeconds: 60,
      setRows: reps.map((count) => ({ reps: count, weight: exerciseId === "exercise-plank" ? null : 12 })),
    })),
  );
  routinesOf(store).put(
    newRoutine({
      createdAt: time,
      updatedAt: time,
      id: `week-${clientId}`,
      name: "Three times a week",
      createdById: coachId,
      assignedToId: clientId,
      daysPerWeek: 5,
      exercises: exercises.map(newRow),
    }),
  );
  permissionsOf(store).put({ ...ALL_ALLOWED, canEditFoodPlan: false, canSwapExercise: false, id: clientId });
}
