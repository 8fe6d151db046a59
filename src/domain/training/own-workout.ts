import { LOCALES } from "@/i18n/translate";
import { localizedName } from "../replies";
import { recordsIn } from "./lists";
import type { Routine } from "./records";
import {
  clampDaysPerWeek,
  dayIndexOf,
  type RoutineMetaPayload,
  routineToTrainingForm,
  type TrainingForm,
  trainingExercisesPayload,
  trainingMetaPayload,
} from "./training-form";

const isMissing = (value: unknown) => value === null || value === undefined;

const neededDays = (routine: Routine): number =>
  clampDaysPerWeek(1 + Math.max(0, ...recordsIn(routine.exercises).map(dayIndexOf)));

/** Fills in a missing `daysPerWeek` with the number of days that the exercises need. */
export const withNeededDays = (routine: Routine): Routine =>
  isMissing(routine.daysPerWeek) ? { ...routine, daysPerWeek: neededDays(routine) } : routine;

/**
 * The details to save. A field that still reads as the form first showed it is sent as it was stored: so a name keeps
 * its other languages, and an empty field isn't replaced by the form's default.
 */
function detailsOf(form: TrainingForm, routine: Routine): Routine {
  const details = trainingMetaPayload(form);
  const shown = trainingMetaPayload(routineToTrainingForm(withNeededDays(routine)));
  const isKept = (field: keyof RoutineMetaPayload) =>
    field === "name"
      ? LOCALES.some((locale) => localizedName(routine.name, locale).trim() === details.name)
      : JSON.stringify(details[field]) === JSON.stringify(shown[field]);
  const kept = (Object.keys({ ...shown, ...details }) as (keyof RoutineMetaPayload)[]).filter(isKept);
  return {
    ...details,
    ...(!details.description && routine.description && { description: "" }),
    ...Object.fromEntries(kept.map((field) => [field, routine[field]])),
  };
}

/**
 * The payload that saves a form, given the routine from which it was filled. A missing rest isn't replaced by the
 * form's default.
 */
export function ownWorkoutPayload(form: TrainingForm, routine: Routine | null) {
  if (!routine)
    return { details: trainingMetaPayload(form), exercises: trainingExercisesPayload(form.exercises) };
  const unrested = new Set(
    recordsIn(routine.exercises)
      .filter((row) => isMissing(row.restSeconds))
      .map((row) => row.id),
  );
  const rows = form.exercises.map((row) =>
    unrested.has(row.localId) && row.restSeconds === "90" ? { ...row, restSeconds: "" } : row,
  );
  return { details: detailsOf(form, routine), exercises: trainingExercisesPayload(rows) };
}
