import { PLAN_TEMPLATES } from "@/domain/training/program-templates";
import type { Store } from "../store";
import { newRoutine, newRow, newSet, programsOf, routinesOf, type StoredRoutine } from "../training";
import { workoutTable } from "../workouts";
import { momentBefore, variation } from "./calendar";
import { exerciseIdOf } from "./exercises";

type Plan = {
  id: string;
  title: string;
  template: string;
  createdById: string;
  assignedToId?: string;
  /** Review status of a program that is shared with everyone. */
  review?: "pending_review" | "published" | "rejected";
  cover?: string;
};

/** A program with the days and exercises of one of the app's templates. */
export function fillProgram(
  store: Store,
  { id, title, template, createdById, assignedToId, review, cover }: Plan,
): StoredRoutine[] {
  const time = momentBefore(60, 9);
  const times = { createdAt: time, updatedAt: time };
  const sharing = review
    ? { visibility: "public", status: review }
    : { visibility: "private", status: "draft" };
  programsOf(store).put({
    ...times,
    ...sharing,
    id,
    title,
    description: null,
    coverImage: cover ?? null,
    createdById,
  });

  const days = PLAN_TEMPLATES.find((plan) => plan.id === template)?.days ?? [];
  return days.map((names, place) => {
    const rows = names.map((name, order) => {
      const sets = [10, 10, 8].map((reps, index) => newSet({ reps, weight: startWeight(name) }, index));
      return {
        ...newRow({ exerciseId: exerciseIdOf(name), restSeconds: 90, sets: sets.length }, order),
        setRows: sets,
      };
    });
    const day = {
      programId: id,
      orderInProgram: place,
      createdById,
      assignedToId: assignedToId ?? null,
      exercises: rows,
    };
    return routinesOf(store).put(
      newRoutine({ ...times, ...day, id: `${id}-day-${place + 1}`, name: `Day ${place + 1}` }),
    );
  });
}

const startWeight = (exercise: string): number | null => {
  if (/squat|deadlift|glute/.test(exercise) && exercise.startsWith("barbell")) return 50;
  if (exercise.startsWith("barbell") || exercise === "deadlift") return 30;
  if (/^(cable|lever)/.test(exercise)) return 25;
  return exercise.startsWith("dumbbell") ? 10 : null;
};

/** The weight lifted after so many months, rounded to the steps of real plates and dumbbells. */
function heavierAfter(months: number, weight: number): number {
  const step = weight < 25 ? 1 : 2.5;
  return Math.round((weight * (1 + months / 40)) / step) * step;
}

/** Three workouts a week, a little heavier every month. The plan keeps up. */
export function fillWorkouts(
  store: Store,
  clientId: string,
  days: readonly StoredRoutine[],
  weeks: number,
): void {
  const { between, chance } = variation(clientId.length * 31337);
  const workouts = workoutTable(store);
  let done = 0;
  for (let before = weeks * 7; before > 0; before -= 1) {
    const isTrainingDay = before % 7 === 1 || before % 7 === 3 || before % 7 === 5;
    const routine = days[done % days.length];
    if (!isTrainingDay || !routine || chance(0.12)) continue;
    done += 1;
    const months = Math.floor((weeks * 7 - before) / 30);
    const workoutDate = momentBefore(before, 18, between(0, 40));
    workouts.put({
      id: `workout-${clientId}-${before}`,
      clientId,
      routineId: routine.id,
      workoutDate,
      completedAt: workoutDate,
      createdAt: workoutDate,
      status: "completed",
      isCompleted: true,
      duration: between(42, 71),
      rating: between(5, 9),
      notes: chance(0.1) ? "Felt strong today" : null,
      exercises: routine.exercises.map(({ exerciseId, setRows }, order) => ({
        id: `${clientId}-${before}-${order}`,
        exerciseId,
        order,
        sets: setRows.length,
        setData: setRows.map(({ reps, weight }) => ({
          reps: Number(reps) + between(-1, 1),
          weight: heavierAfter(months, Number(weight ?? 0)),
          completed: true,
        })),
      })),
    });
  }
  const months = Math.floor((weeks * 7) / 30);
  for (const { id } of days) {
    const exercises = (routinesOf(store).get(id)?.exercises ?? []).map((row) => ({
      ...row,
      setRows: row.setRows.map((set) => ({
        ...set,
        weight: set.weight === null ? null : heavierAfter(months, Number(set.weight)),
      })),
    }));
    routinesOf(store).update(id, { exercises });
  }
}
