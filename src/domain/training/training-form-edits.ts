import { tField } from "@/i18n/translate";
import { nextLocalId } from "../local-id";
import { exerciseThumbnail } from "./exercise-pictures";
import type { Exercise, Routine } from "./records";
import {
  clampDaysPerWeek,
  dayIndexOf,
  emptyExerciseRow,
  emptySetRow,
  emptyTrainingForm,
  mirroredSets,
  normalizeSessionNames,
  routineToTrainingForm,
  setDaysPerWeekOnForm,
  type TrainingForm,
  type TrainingFormExercise,
  type TrainingFormSet,
} from "./training-form";

type Picked = Exercise | readonly Exercise[];

const pickedList = (picked: Picked): readonly Exercise[] => [picked].flat();

/** Changes one field of the plan. Fewer days also remove the rows and names of the lost ones. */
export const updateFormMeta = <Field extends keyof TrainingForm>(
  form: TrainingForm,
  field: Field,
  value: TrainingForm[Field],
): TrainingForm =>
  field === "daysPerWeek" ? setDaysPerWeekOnForm(form, value) : { ...form, [field]: value };

export const renameFormDay = (form: TrainingForm, day: number, name: string): TrainingForm => ({
  ...form,
  sessionNames: normalizeSessionNames(form.sessionNames, form.daysPerWeek).map((present, index) =>
    index === day ? name : present,
  ),
});

const changeRow = (
  form: TrainingForm,
  rowId: string,
  change: (row: TrainingFormExercise) => Partial<TrainingFormExercise>,
): TrainingForm => ({
  ...form,
  exercises: form.exercises.map((row) => (row.localId === rowId ? { ...row, ...change(row) } : row)),
});

export const updateFormRow = (
  form: TrainingForm,
  rowId: string,
  fields: Partial<TrainingFormExercise>,
): TrainingForm => changeRow(form, rowId, () => fields);

export const removeFormRow = (form: TrainingForm, rowId: string): TrainingForm => ({
  ...form,
  exercises: form.exercises.filter((row) => row.localId !== rowId),
});

const withSets = (setRows: TrainingFormSet[]) => ({ setRows, ...mirroredSets(setRows) });

/** One more set, like the last. */
export const addFormSet = (form: TrainingForm, rowId: string): TrainingForm =>
  changeRow(form, rowId, ({ setRows, weightKg, reps }) => {
    const last = setRows.at(-1) ?? { weightKg, reps };
    return withSets([...setRows, emptySetRow({ ...last, localId: nextLocalId("set") })]);
  });

export const updateFormSet = (
  form: TrainingForm,
  rowId: string,
  setId: string,
  fields: Partial<TrainingFormSet>,
): TrainingForm =>
  changeRow(form, rowId, ({ setRows }) =>
    withSets(setRows.map((set) => (set.localId === setId ? { ...set, ...fields } : set))),
  );

/** Takes a set out; a row keeps its last one. */
export const removeFormSet = (form: TrainingForm, rowId: string, setId: string): TrainingForm =>
  changeRow(form, rowId, ({ setRows }) =>
    setRows.length > 1 ? withSets(setRows.filter((set) => set.localId !== setId)) : {},
  );

const exerciseFields = (exercise: Exercise, language: string) => ({
  exerciseId: exercise.id ?? "",
  exerciseName: tField(exercise.name, language),
  bodyPart: exercise.bodyPart ?? "",
  equipment: exercise.equipment ?? "",
  thumbnailUrl: exerciseThumbnail(exercise),
  exercise,
});

/** New rows for the exercises, at the end of a day. Each begins with this number of default `sets`. */
export const addFormExercises = (
  form: TrainingForm,
  picked: Picked,
  dayOfWeek: number,
  language: string,
  sets = 1,
): TrainingForm => ({
  ...form,
  exercises: [
    ...form.exercises,
    ...pickedList(picked).map((exercise) =>
      emptyExerciseRow({
        ...exerciseFields(exercise, language),
        setRows: Array.from({ length: sets }, () => emptySetRow()),
        dayOfWeek,
      }),
    ),
  ],
});

/** The exercises in place of all that a day held. */
export function replaceDayExercises(
  form: TrainingForm,
  picked: Picked,
  dayOfWeek: number,
  language: string,
  sets?: number,
): TrainingForm {
  const exercises = form.exercises.filter((row) => dayIndexOf(row) !== dayOfWeek);
  return addFormExercises({ ...form, exercises }, picked, dayOfWeek, language, sets);
}

/** Another exercise in a row, which keeps its sets, rest, notes, day and superset. */
export const replaceFormExercise = (
  form: TrainingForm,
  rowId: string,
  exercise: Exercise,
  language: string,
): TrainingForm => (exercise.id ? changeRow(form, rowId, () => exerciseFields(exercise, language)) : form);

/** The chosen day, or the last one if the plan has become shorter. */
export const activeFormDay = (form: TrainingForm, chosenDay: number): number =>
  Math.min(chosenDay, clampDaysPerWeek(form.daysPerWeek) - 1);

/** The state and data from which the form is loaded. */
export interface TrainingFormSource {
  open: boolean;
  /** Missing for a new workout. */
  routineId?: string | null;
  /** The routine that is edited, once it is there. */
  routine?: Routine | null;
  language: string;
  isTemplate: boolean;
}

/** A key that changes whenever the form has to be loaded again; null while it is closed. */
export function trainingFormLoadKey(source: TrainingFormSource): string | null {
  if (!source.open) return null;
  const { id, exercises, updatedAt, name } = source.routine ?? {};
  const routine = source.routineId ? [id, exercises?.length, updatedAt, name] : "create";
  return JSON.stringify([routine, source.language, source.isTemplate]);
}

/** The form to load, or null to keep the one that is there. */
export function loadTrainingForm(source: TrainingFormSource): TrainingForm | null {
  const { open, routineId, routine, language, isTemplate } = source;
  if (!open) return null;
  if (routineId) return routine?.id ? routineToTrainingForm(routine, language) : null;
  const form = emptyTrainingForm({ isTemplate });
  return { ...form, sessionNames: normalizeSessionNames(form.sessionNames, form.daysPerWeek) };
}
