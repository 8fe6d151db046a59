import type { RoutineExercisePayload } from "@/domain/training/training-form";
import type { Store } from "../store";
import { newRoutine, newRow, newSet, routinesOf } from "../training";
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
