import { startTransition, useState } from "react";
import type { Exercise, Routine } from "@/domain/training/records";
import {
  addTrainingDayToForm,
  countSets,
  emptyTrainingForm,
  groupExercisesByDay,
  removeTrainingDayFromForm,
  type TrainingForm,
  type TrainingFormExercise,
  type TrainingFormSet,
} from "@/domain/training/training-form";
import {
  activeFormDay,
  addFormExercises,
  addFormSet,
  loadTrainingForm,
  removeFormRow,
  removeFormSet,
  renameFormDay,
  replaceDayExercises,
  replaceFormExercise,
  type TrainingFormSource,
  trainingFormLoadKey,
  updateFormMeta,
  updateFormRow,
  updateFormSet,
} from "@/domain/training/training-form-edits";

export interface TrainingPlanFormInput {
  open: boolean;
  /** Missing for a new workout. */
  routineId?: string | null;
  routine?: Routine | null;
  locale?: string;
  defaultIsTemplate?: boolean;
}

interface State {
  form: TrainingForm;
  chosenDay: number;
  /** The source that the form was last compared with. */
  loadKey: string | null;
  /** The routine that the sheet was opened for; null while it is closed. */
  openedFor: string | null;
  isLoaded: boolean;
  isEdited: boolean;
}

const openedFor = ({ open, routineId }: TrainingFormSource): string | null =>
  open ? routineId || "a new workout" : null;

/** The state after the sheet was opened or closed, or its routine was refetched. */
function nextState(state: State, source: TrainingFormSource, loadKey: string | null): State {
  const next = { ...state, loadKey, openedFor: openedFor(source) };
  const isSameOpening = next.openedFor === state.openedFor;
  // A refetch in the background must not replace what was typed.
  if (!source.open || (isSameOpening && state.isLoaded && state.isEdited)) return next;
  const form = loadTrainingForm(source);
  if (!form) return { ...next, isLoaded: isSameOpening && state.isLoaded, isEdited: false };
  return { ...next, form, chosenDay: 0, isLoaded: true, isEdited: false };
}

type Picked = Exercise | readonly Exercise[];

/** The form of a sheet that creates or edits a routine. The sheet saves it. */
export function useTrainingPlanForm({
  open,
  routineId,
  routine,
  locale: language = "en",
  defaultIsTemplate: isTemplate = true,
}: TrainingPlanFormInput) {
  const source: TrainingFormSource = { open, routineId, routine, language, isTemplate };
  const loadKey = trainingFormLoadKey(source);
  const [held, setState] = useState<State>(() => ({
    form: emptyTrainingForm({ isTemplate }),
    chosenDay: 0,
    loadKey: null,
    openedFor: null,
    isLoaded: false,
    isEdited: false,
  }));
  const state = held.loadKey === loadKey ? held : nextState(held, source, loadKey);
  if (state !== held) setState(state);

  const { form, isLoaded } = state;
  const activeDay = activeFormDay(form, state.chosenDay);
  const days = groupExercisesByDay(form.exercises);
  const activeRows = days[activeDay]?.rows ?? [];

  /** Applies an edit to the latest form. A day returned with it becomes the active one. */
  const edit = (
    change: (form: TrainingForm, activeDay: number) => { form: TrainingForm; day?: number | null },
  ) =>
    setState((old) => {
      const { form: next, day } = change(old.form, activeFormDay(old.form, old.chosenDay));
      return { ...old, form: next, chosenDay: day ?? old.chosenDay, isEdited: true };
    });
  const editForm = (change: (form: TrainingForm, activeDay: number) => TrainingForm) =>
    edit((old, day) => ({ form: change(old, day) }));

  return {
    form,
    activeDay,
    days,
    activeRows,
    isEdit: Boolean(routineId),
    /** False until the routine has been loaded: the form may still show another one. */
    canSave: isLoaded && form.name.trim() !== "",
    exerciseCount: activeRows.length,
    setCount: countSets(activeRows),
    isEdited: state.isEdited,

    setForm: (next: TrainingForm | ((form: TrainingForm) => TrainingForm)) =>
      editForm((old) => (typeof next === "function" ? next(old) : next)),
    /** From here on the form follows the routine again. */
    markSaved: () => setState((old) => ({ ...old, isEdited: false })),
    setActiveDay: (chosenDay: number) => startTransition(() => setState((old) => ({ ...old, chosenDay }))),
    updateMeta: <Field extends keyof TrainingForm>(field: Field, value: TrainingForm[Field]) =>
      editForm((old) => updateFormMeta(old, field, value)),
    renameDay: (day: number, name: string) => editForm((old) => renameFormDay(old, day, name)),
    addDay: () =>
      edit((old) => {
        const { form: next, addedDayIndex } = addTrainingDayToForm(old);
        return { form: next, day: addedDayIndex };
      }),
    removeDay: (day: number) =>
      edit((old) => {
        const { form: next, nextActiveDay } = removeTrainingDayFromForm(old, day);
        return { form: next, day: nextActiveDay };
      }),
    updateRow: (rowId: string, fields: Partial<TrainingFormExercise>) =>
      editForm((old) => updateFormRow(old, rowId, fields)),
    removeRow: (rowId: string) => editForm((old) => removeFormRow(old, rowId)),
    addSet: (rowId: string) => editForm((old) => addFormSet(old, rowId)),
    updateSet: (rowId: string, setId: string, fields: Partial<TrainingFormSet>) =>
      editForm((old) => updateFormSet(old, rowId, setId, fields)),
    removeSet: (rowId: string, setId: string) => editForm((old) => removeFormSet(old, rowId, setId)),
    addExercises: (picked: Picked, sets?: number) =>
      editForm((old, day) => addFormExercises(old, picked, day, language, sets)),
    replaceAllExercises: (picked: Picked, sets?: number) =>
      editForm((old, day) => replaceDayExercises(old, picked, day, language, sets)),
    replaceExercise: (rowId: string, exercise: Exercise) =>
      editForm((old) => replaceFormExercise(old, rowId, exercise, language)),
  };
}
