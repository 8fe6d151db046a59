import type { WorkoutLog } from "./records";
import {
  buildSessionExercises,
  type DraftExercise,
  refreshSessionExerciseDetails,
  type SessionRoutineRow,
  type SessionSetRow,
  sessionExercisesFromDraft,
  sessionPayloadExercises,
} from "./session";
import { buildSessionSummary, sessionHistoryRows } from "./session-summary";

const built = (row: SessionRoutineRow) => {
  const [exercise] = buildSessionExercises({ exercises: [{ exerciseId: "squat", ...row }] });
  if (!exercise) throw new Error("The row was dropped");
  return exercise;
};
const amounts = (row: SessionRoutineRow) => built(row).setRows.map((set) => `${set.weightKg}×${set.reps}`);
const planned = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ weightKg: String(index), reps: "5" }));

describe("starting a workout", () => {
  test.each<[string, SessionRoutineRow, number]>([
    ["too many", { sets: 20 }, 12],
    ["a fraction", { sets: 2.6 }, 3],
    ["a word", { sets: "abc" }, 3],
    ["zero", { sets: 0 }, 3],
    ["more planned than fit", { setRows: planned(14) }, 12],
  ])("%s: the number of sets", (_, row, count) => {
    expect(built(row).targetSets).toBe(count);
    expect(built(row).setRows).toHaveLength(count);
  });

  test.each<[string, SessionRoutineRow, string[]]>([
    ["a range of repetitions counts as its lower end", { sets: 2, reps: { min: 8, max: 12 } }, ["×8", "×8"]],
    [
      "so does one that was typed, and what names no number stays open",
      { setRows: [{ reps: "8–12" }, { weightKg: "22,5", reps: "max" }] },
      ["×8", "22.5×"],
    ],
    [
      "targets in the notes, then the row's own",
      {
        sets: 3,
        reps: 12,
        weightKg: 10,
        notes: {
          setTargets: [
            { weightKg: 40, reps: 10 },
            { weightKg: 42.5, reps: 8 },
          ],
        },
      },
      ["40×10", "42.5×8", "10×12"],
    ],
    [
      "no weight takes the row's, an emptied one stays empty",
      {
        weight: 30,
        setRows: [
          { weight: null, reps: 10 },
          { weight: "", reps: 10 },
        ],
      },
      ["30×10", "×10"],
    ],
  ])("%s", (_, row, sets) => {
    expect(amounts(row)).toEqual(sets);
  });

  test("rows without an exercise are left out, but keep their place in keys and ids", () => {
    const exercises = buildSessionExercises({
      exercises: [{ id: "a", exerciseId: "x" }, { id: "b" }, { exerciseId: "y" }],
    });
    expect(exercises.map(({ key, order, setRows }) => [key, order, setRows[1]?.localId])).toEqual([
      ["a", 0, "set-0-1"],
      ["y-2", 2, "set-2-1"],
    ]);
  });

  test("muscles, pictures and effort come from the exercise and the notes", () => {
    const exercise = {
      id: "squat",
      name: { en: "Squat", de: "Kniebeuge" },
      bodyPart: "upper legs",
      secondaryMuscles: ["glutes"],
      gifUrl: "/exercises/videos/squat.gif",
    };
    expect(built({ exercise, restSeconds: "", notes: { rpe: 0, targetRpe: 8 } })).toMatchObject({
      name: exercise.name,
      secondaryMuscles: ["glutes"],
      thumbnailUrl: "/exercises/images/squat.jpg",
      animationUrl: "/exercises/videos/squat.gif",
      restSeconds: "30",
      targetRpe: 8,
    });
  });
});

test("a muscle that the library names as plain text is not sent letter by letter", () => {
  const exercise = { id: "squat", secondaryMuscles: "glutes" as unknown as string[] };
  const exercises = buildSessionExercises({ exercises: [{ exercise, reps: 5 }] });
  expect(sessionPayloadExercises(exercises)).toMatchObject([{ secondaryMuscles: [] }]);
});

test("a resumed workout keeps its sets and gets the new names", () => {
  const saved = built({ exerciseName: "Old", sets: 1 }) as DraftExercise;
  const setData = [{ weight: 50, weightKg: 45, reps: 8, completed: true }, { localId: "mine" }];
  const restored = sessionExercisesFromDraft([{ ...saved, restSeconds: null, setData }]);
  expect(restored[0]).toMatchObject({
    restSeconds: "30",
    setRows: [
      { localId: "set-draft-0", weight: 50, weightKg: 50, reps: 8, rpe: null, completed: true },
      { localId: "mine", weight: "", weightKg: "", reps: "", completed: false },
    ],
  });

  const routine = { exercises: [{ exerciseId: "squat", exerciseName: "New", sets: 5 }] };
  const [refreshed] = refreshSessionExerciseDetails(restored, routine);
  expect(refreshed?.name).toBe("New");
  expect(refreshed?.setRows).toEqual(restored[0]?.setRows);
  expect(refreshSessionExerciseDetails(restored, null)).toEqual(restored);
});

test("the log holds every set that was done or planned, with what was entered", () => {
  const set = (
    weightKg: string,
    reps: string,
    completed: boolean,
    rpe: number | null = null,
  ): SessionSetRow => ({
    localId: "s",
    weightKg,
    weight: weightKg,
    reps,
    rpe,
    completed,
  });
  const squat = {
    ...built({}),
    setRows: [set("60", "10", true, 8), set("", "", true), set("0", "8", false), set("", "", false)],
  };
  expect(sessionPayloadExercises([squat, { ...squat, setRows: [set("", "", false)] }])).toEqual([
    {
      exerciseId: "squat",
      order: 0,
      bodyPart: null,
      secondaryMuscles: [],
      exercise: { id: "squat", name: "", imageUrl: null, bodyPart: null, secondaryMuscles: [] },
      setData: [
        { weight: 60, reps: 10, rpe: 8, completed: true },
        { weight: null, reps: null, rpe: null, completed: true },
        { weight: "0", reps: 8, rpe: null, completed: false },
      ],
    },
  ]);
});

describe("the summary", () => {
  const summary = (previousBestOneRepMax: number | null | undefined, ...sets: [number, number, boolean?][]) =>
    buildSessionSummary({
      title: "Legs",
      durationSeconds: 600,
      workoutDate: null,
      exercises: [
        {
          name: "Squat",
          exerciseId: "squat",
          bodyPart: null,
          secondaryMuscles: [],
          setRows: sets.map(([weightKg, reps, completed = true]) => ({ weightKg, reps, completed })),
          previousBestOneRepMax: previousBestOneRepMax as number | null,
        },
      ],
    });

  test("counts only what was done", () => {
    expect(summary(null, [20, 12], [100, 5, false])).toMatchObject({
      setCount: 1,
      repCount: 12,
      tonnageKg: 240,
      prCount: 1,
    });
    expect(summary(null, [100, 5, false]).exercises).toEqual([]);
    expect(buildSessionSummary(null)).toMatchObject({ durationSeconds: 0, exercises: [] });
  });

  test.each([
    ["a first lift without weight", null, 0, false],
    ["a first lift with weight", null, 20, true],
    ["the same as before", 100, 100, false],
    ["more than before", 100, 101, true],
    ["no reading of before", undefined, 50, false],
  ])("%s: a record?", (_, before, weight, isRecord) => {
    expect(summary(before, [weight, 1]).exercises[0]?.isPersonalRecord).toBe(isRecord);
  });
});

test("recent workouts come newest first, without the one just made", () => {
  const log = (id: string, day: number | null): WorkoutLog => ({
    id,
    name: id,
    workoutDate: day ? `2026-03-0${day}T10:00:00Z` : null,
    exercises: [
      {
        setData: [
          { weight: 50, reps: 10 },
          { weight: 99, reps: 9, completed: false },
        ],
      },
    ],
  });
  const rows = sessionHistoryRows([log("none", null), log("b", 2), log("c", 3), log("new", 4), log("a", 1)], {
    limit: 3,
    excludeId: "new",
  });
  expect(rows.map(({ id, tonnageKg }) => [id, tonnageKg])).toEqual([
    ["c", 500],
    ["b", 500],
    ["a", 500],
  ]);
});
