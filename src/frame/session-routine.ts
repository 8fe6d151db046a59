import type { Routine } from "@/domain/training/records";
import {
  groupExercisesByDay,
  previewDayLayout,
  routineToTrainingForm,
  type TrainingFormExercise,
} from "@/domain/training/training-form";

/** The routine of a live workout, with only the rows of the day that is trained. */
export type SessionRoutine = Omit<Routine, "exercises"> & {
  dayOfWeek: number;
  exercises: TrainingFormExercise[];
};

export function buildRoutineSessionPayload(
  routine: Routine | null | undefined,
  { locale, dayIndex = null }: { locale: string; dayIndex?: unknown },
): SessionRoutine | null {
  if (!routine) return null;
  const rows = routineToTrainingForm(routine, locale).exercises;
  const { firstDay, multiDay } = previewDayLayout(rows);
  if (!multiDay) return { ...routine, dayOfWeek: firstDay, exercises: rows };
  const rowsOf = (day: unknown) => groupExercisesByDay(rows).find((group) => group.day === day)?.rows ?? [];
  const day = rowsOf(dayIndex).length > 0 ? (dayIndex as number) : firstDay;
  return { ...routine, dayOfWeek: day, exercises: rowsOf(day) };
}

/** The changes of the shell's state that start a workout, wherever it was chosen. */
export const liveWorkout = (...chosen: Parameters<typeof buildRoutineSessionPayload>) => ({
  sheet: "workoutSession" as const,
  workoutRoutine: buildRoutineSessionPayload(...chosen),
  trainingPlanProgramId: null,
  trainingPlanStart: null,
  fabOpen: false,
});
