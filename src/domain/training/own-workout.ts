import { numberOrNull } from "../numbers";
import type { Routine } from "../records";
import { recordsIn } from "./lists";
import {
  clampDaysPerWeek,
  dayIndexOf,
  type TrainingForm,
  trainingExercisesPayload,
  trainingMetaPayload,
} from "./training-form";

const isMissing = (value: unknown) => value === null || value === undefined;

const neededDays = (routine: Routine): number =>
  clampDaysPerWeek(1 + Math.max(0, ...recordsIn(routine.exercises).map(dayIndexOf)));

/** Where nobody has said how many days a week has, it has those that its exercises need. */
export const withNeededDays = (routine: Routine): Routine =>
  isMissing(routine.daysPerWeek) ? { ...routine, daysPerWeek: neededDays(routine) } : routine;

/**
 * What saving a form sends, given the routine that it was filled from. The form shows a usual value where nothing was
 * planned: left as it is, that stays unplanned.
 */
export function ownWorkoutPayload(form: TrainingForm, routine: Routine | null) {
  const meta = trainingMetaPayload(form);
  const stored = routine ?? {};
  const isUnplanned = (field: "daysPerWeek" | "durationWeeks", shown: number) =>
    routine !== null && isMissing(stored[field]) && numberOrNull(form[field]) === shown;
  const unrested = new Set(
    recordsIn(stored.exercises)
      .filter((row) => isMissing(row.restSeconds))
      .map((row) => row.id),
  );
  const rows = form.exercises.map((row) =>
    unrested.has(row.localId) && row.restSeconds === "90" ? { ...row, restSeconds: "" } : row,
  );
  return {
    details: {
      ...meta,
      ...(!meta.description && stored.description && { description: "" }),
      ...(isUnplanned("durationWeeks", 4) && { durationWeeks: null }),
      ...(isUnplanned("daysPerWeek", neededDays(stored)) && { daysPerWeek: null }),
    },
    exercises: trainingExercisesPayload(rows),
  };
}
