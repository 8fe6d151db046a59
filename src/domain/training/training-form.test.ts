import type { Routine, RoutineExercise } from "./records";
import { buildSessionExercises } from "./session";
import {
  addTrainingDayToForm,
  clampDaysPerWeek,
  countSets,
  emptyExerciseRow,
  emptySetRow,
  emptyTrainingForm,
  groupExercisesByDay,
  normalizeSessionNames,
  previewDayLayout,
  removeTrainingDayFromForm,
  routineToTrainingForm,
  setDaysPerWeekOnForm,
  trainingDayDisplayName,
  trainingExercisesPayload,
  trainingMetaPayload,
} from "./training-form";

const exercise = { id: "push-up", name: { en: "Push-up", de: "Liegestütz" }, secondaryMuscles: ["triceps"] };
const formRow = (row: RoutineExercise) => {
  const [first] = routineToTrainingForm({ exercises: [{ exercise, ...row }] }, "de").exercises;
  if (!first) throw new Error("The row was lost");
  return first;
};
const texts = (row: RoutineExercise) => formRow(row).setRows.map((set) => `${set.weightKg}×${set.reps}`);

describe("reading a routine", () => {
  test.each<[string, RoutineExercise, string[]]>([
    [
      "sets planned one by one",
      {
        setRows: [
          { setNumber: 2, weight: null, reps: 8 },
          { setNumber: 1, weight: "42.50", reps: 10 },
        ],
      },
      ["42.5×10", "×8"],
    ],
    [
      "a saved list",
      {
        notes: {
          setTargets: [
            { weightKg: 0, reps: 0 },
            { weightKg: 20, reps: "8-12" },
          ],
        },
      },
      ["×", "20×8-12"],
    ],
    [
      "only a count, a weight and a range",
      { sets: 3, reps: { min: 8, max: 12 }, notes: { targetWeightKg: 20 } },
      ["20×8", "20×8", "20×8"],
    ],
    ["nothing planned", {}, ["10×12"]],
  ])("%s", (_, row, sets) => {
    expect(texts(row)).toEqual(sets);
  });

  test("a row without a planned weight starts a workout without one", () => {
    const row = formRow({ setRows: [{ setNumber: 1, weight: null, reps: 15 }] });
    expect([row.weightKg, row.reps, row.sets]).toEqual(["", "15", "1"]);
    const [session] = buildSessionExercises({ exercises: [row] });
    expect(session).toMatchObject({ secondaryMuscles: ["triceps"], restSeconds: "90" });
    expect(session?.setRows[0]).toMatchObject({ weightKg: "", reps: "15" });
  });

  test("rows come by day and order; a missing routine gives an empty form", () => {
    const routine: Routine = {
      sessionNames: { 0: "Push", 2: "Legs" },
      exercises: [
        { id: "c", dayOfWeek: 1, order: 0 },
        { id: "b", order: 1 },
        { id: "a", dayOfWeek: 0, order: "0" },
      ],
    };
    const form = routineToTrainingForm(routine);
    expect(form.exercises.map((row) => row.localId)).toEqual(["a", "b", "c"]);
    expect(form).toMatchObject({ durationWeeks: "4", daysPerWeek: "3", sessionNames: ["Push", "", "Legs"] });
    expect(routineToTrainingForm(null)).toEqual(emptyTrainingForm());
  });
});

test("saving the form untouched changes no weight, superset, effort or note", () => {
  const stored: RoutineExercise[] = [
    {
      id: "1",
      exerciseId: "squat",
      order: 0,
      dayOfWeek: 1,
      restSeconds: 120,
      supersetGroupId: "g",
      setRows: [
        { setNumber: 1, weight: 60, reps: 10, rir: "2" },
        { setNumber: 2, weight: 65, reps: 8, rir: null },
      ],
      notes: { targetRpe: 8, text: "Deep" },
    },
    {
      id: "2",
      exerciseId: "push-up",
      order: 1,
      dayOfWeek: 1,
      duration: 45,
      setRows: [{ setNumber: 1, weight: null, reps: 15 }],
      notes: "Slowly",
    },
  ];
  const saved = trainingExercisesPayload(routineToTrainingForm({ exercises: stored }).exercises);
  expect(saved).toEqual([
    {
      exerciseId: "squat",
      sets: 2,
      reps: { min: 10, max: 10 },
      restSeconds: 120,
      dayOfWeek: 1,
      order: 0,
      supersetGroupId: "g",
      notes: {
        targetWeightKg: 60,
        targetRpe: 8,
        setTargets: [
          { weightKg: 60, reps: 10, rir: "2" },
          { weightKg: 65, reps: 8 },
        ],
        text: "Deep",
      },
    },
    {
      exerciseId: "push-up",
      sets: 1,
      reps: { min: 15, max: 15 },
      duration: 45,
      restSeconds: 90,
      dayOfWeek: 1,
      order: 1,
      notes: { targetWeightKg: 0, setTargets: [{ weightKg: 0, reps: 15 }], text: "Slowly" },
    },
  ]);
  expect(trainingExercisesPayload(routineToTrainingForm({ exercises: saved }).exercises)).toEqual(saved);
});

test.each([
  ["8-12", "8-12", "8-12"],
  ["", null, 0],
  [" 10 ", { min: 10, max: 10 }, 10],
])("typed repetitions %p are sent as %p", (reps, sent, target) => {
  const [row] = trainingExercisesPayload([
    emptyExerciseRow({ exerciseId: "x", setRows: [emptySetRow({ reps, weightKg: "heavy" })] }),
    emptyExerciseRow(),
  ]);
  expect(row).toMatchObject({
    reps: sent,
    notes: { targetWeightKg: 10, setTargets: [{ weightKg: 0, reps: target }] },
  });
});

test("the plan's details leave out what is empty", () => {
  expect(
    trainingMetaPayload(emptyTrainingForm({ name: " Mine ", daysPerWeek: "", durationWeeks: "x" })),
  ).toEqual({
    name: "Mine",
    isTemplate: true,
    durationWeeks: null,
    sessionNames: [""],
  });
});

describe("training days", () => {
  const row = (localId: string, dayOfWeek: number) => emptyExerciseRow({ localId, dayOfWeek });
  const form = emptyTrainingForm({
    sessionNames: ["Push", "Pull", "Legs"],
    exercises: [row("a", 0), row("b", 1), row("c", 2)],
  });
  const rows = ({ exercises }: typeof form) => exercises.map(({ localId, dayOfWeek }) => localId + dayOfWeek);

  test.each([
    [2.5, 3],
    [0, 1],
    ["", 1],
    [12, 7],
    ["three", 3],
    [undefined, 3],
  ])("%p days are %p", (days, count) => {
    expect(clampDaysPerWeek(days)).toBe(count);
  });

  test("one more, up to seven", () => {
    const added = addTrainingDayToForm(form);
    expect(added).toMatchObject({
      addedDayIndex: 3,
      form: { daysPerWeek: "4", sessionNames: ["Push", "Pull", "Legs", ""] },
    });
    expect(addTrainingDayToForm({ ...form, daysPerWeek: "7" }).addedDayIndex).toBeNull();
  });

  test("one less takes its rows along and moves later days up", () => {
    const removed = removeTrainingDayFromForm(form, 1);
    expect(removed).toMatchObject({
      nextActiveDay: 1,
      form: { daysPerWeek: "2", sessionNames: ["Push", "Legs"] },
    });
    expect(rows(removed.form)).toEqual(["a0", "c1"]);
    expect(removeTrainingDayFromForm(form, 2).nextActiveDay).toBe(1);
    expect(removeTrainingDayFromForm({ ...form, daysPerWeek: "1" }, 0).nextActiveDay).toBeNull();
    expect(removeTrainingDayFromForm(form, Number.NaN).form).toBe(form);
  });

  test("another number of them", () => {
    expect(rows(setDaysPerWeekOnForm(form, 1))).toEqual(["a0"]);
    expect(setDaysPerWeekOnForm(form, "5")).toMatchObject({
      exercises: form.exercises,
      sessionNames: ["Push", "Pull", "Legs", "", ""],
    });
    expect(normalizeSessionNames("words", 2)).toEqual(["", ""]);
  });

  test("their names: the plan's own, else translated, else English", () => {
    const t = (key: string) => (key === "plans.editor.day.1" ? "Tag 2" : key);
    expect([0, 1, 2].map((day) => trainingDayDisplayName(day, [" Push ", "  "], t))).toEqual([
      "Push",
      "Tag 2",
      "Day 3",
    ]);
  });

  test("their layout", () => {
    const on = (...days: number[]) => days.map((dayOfWeek) => ({ dayOfWeek }));
    expect(previewDayLayout(on(0, 3))).toEqual({ multiDay: true, dayCount: 4, firstDay: 0 });
    expect(previewDayLayout(on(2))).toEqual({ multiDay: false, dayCount: 1, firstDay: 2 });
    expect(previewDayLayout([])).toEqual({ multiDay: false, dayCount: 1, firstDay: 0 });
    expect(groupExercisesByDay(on(9)).flatMap((group) => group.rows)).toEqual([]);
    expect(countSets([...form.exercises, { sets: "4" }])).toBe(7);
  });
});
