import type { Exercise } from "./records";
import { emptyExerciseRow, emptySetRow, emptyTrainingForm, type TrainingForm } from "./training-form";
import {
  activeFormDay,
  addFormExercises,
  addFormSet,
  loadTrainingForm,
  removeFormSet,
  renameFormDay,
  replaceDayExercises,
  replaceFormExercise,
  trainingFormLoadKey,
  updateFormMeta,
  updateFormSet,
} from "./training-form-edits";

const sets = [
  emptySetRow({ localId: "s1", weightKg: "50", reps: "10" }),
  emptySetRow({ localId: "s2", weightKg: "60", reps: "8", rir: "1" }),
];
const form = emptyTrainingForm({
  exercises: [
    emptyExerciseRow({ localId: "a", exerciseId: "squat", supersetGroupId: "g", setRows: sets }),
    emptyExerciseRow({ localId: "b", dayOfWeek: 1 }),
  ],
});
const row = (changed: TrainingForm) => changed.exercises[0];
const exercise: Exercise = {
  id: "row",
  name: { en: "Row", de: "Rudern" },
  gifUrl: "/exercises/videos/row.gif",
};

test("a new set is like the last, and the row follows its sets", () => {
  const added = row(addFormSet(form, "a"));
  expect(added).toMatchObject({ sets: "3", weightKg: "50" });
  expect(added?.setRows[2]).toMatchObject({ weightKg: "60", reps: "8", rir: "1" });
  expect(added?.setRows[2]?.localId).not.toBe("s2");
  expect(row(updateFormSet(form, "a", "s1", { weightKg: "55" }))?.weightKg).toBe("55");
  expect(row(updateFormSet(form, "a", "s2", { weightKg: "55" }))?.weightKg).toBe("50");
});

test("a row keeps its last set", () => {
  const one = removeFormSet(form, "a", "s1");
  expect(row(one)).toMatchObject({ sets: "1", weightKg: "60", reps: "8" });
  expect(removeFormSet(one, "a", "s2")).toEqual(one);
  expect(addFormSet(form, "unknown")).toEqual(form);
});

test("exercises are added to a day, or take the place of all that it held", () => {
  const days = ({ exercises }: TrainingForm) => exercises.map((one) => [one.exerciseId, one.dayOfWeek]);
  expect(days(addFormExercises(form, exercise, 1, "de"))).toEqual([
    ["squat", 0],
    ["", 1],
    ["row", 1],
  ]);
  const replaced = replaceDayExercises(form, [exercise], 0, "de");
  expect(days(replaced)).toEqual([
    ["", 1],
    ["row", 0],
  ]);
  expect(replaced.exercises[1]).toMatchObject({
    exerciseName: "Rudern",
    thumbnailUrl: "/exercises/images/row.jpg",
    exercise,
    sets: "1",
  });
  // A generated workout names how many sets each is to have.
  const [, , three] = addFormExercises(form, exercise, 1, "de", 3).exercises;
  const { weightKg, reps } = emptySetRow();
  expect(three).toMatchObject({ sets: "3", setRows: [1, 2, 3].map(() => ({ weightKg, reps })) });
});

test("another exercise keeps the sets and the superset of its row", () => {
  expect(row(replaceFormExercise(form, "a", exercise, "en"))).toMatchObject({
    exerciseId: "row",
    exercise,
    setRows: sets,
    supersetGroupId: "g",
  });
  expect(replaceFormExercise(form, "a", {}, "en")).toBe(form);
});

test("fewer days drop their rows and show the last one left", () => {
  const shorter = updateFormMeta(form, "daysPerWeek", "1");
  expect(shorter.exercises).toHaveLength(1);
  expect(activeFormDay(shorter, 2)).toBe(0);
  expect(renameFormDay(form, 1, "Pull ").sessionNames).toEqual(["", "Pull ", ""]);
});

test("a form is loaded at every opening, and again when its routine has changed", () => {
  const routine = { id: "r", name: "Mine", updatedAt: "1", exercises: [] };
  const editing = { open: true, routineId: "r", routine, language: "en", isTemplate: false };
  const creating = { ...editing, routineId: null, routine: null };
  const keys = [
    { ...editing, open: false },
    creating,
    { ...editing, routine: null },
    editing,
    { ...editing, routine: { ...routine, updatedAt: "2" } },
    { ...editing, language: "de" },
  ].map(trainingFormLoadKey);
  expect(new Set(keys).size).toBe(keys.length);
  expect(trainingFormLoadKey({ ...editing, routine: { ...routine } })).toBe(keys[3]);

  expect(loadTrainingForm(creating)).toMatchObject({
    id: null,
    isTemplate: false,
    sessionNames: ["", "", ""],
  });
  expect(loadTrainingForm(editing)).toMatchObject({ id: "r", name: "Mine" });
  expect(loadTrainingForm({ ...editing, routine: null })).toBeNull();
});
