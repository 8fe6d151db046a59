import type { LoggedSet } from "./records";
import {
  bestOneRepMax,
  countExerciseSets,
  estimateOneRepMax,
  isExerciseComplete,
  loggedVolumeKg,
  logWorkoutDate,
  nextSetIndex,
  sessionTotals,
  setWeightKg,
  topSetOf,
  totalReps,
  totalVolumeKg,
} from "./set-maths";

const lift = (weight: number, reps: number, more: LoggedSet = {}): LoggedSet => ({ weight, reps, ...more });

test("sets are counted from the first list that holds any, else from the planned number", () => {
  const sets = [{}, {}, {}, {}];
  expect(countExerciseSets([{ setRows: [], setData: sets, sets: 3 }])).toBe(4);
  expect(countExerciseSets([{ sets: "3" }, { sets: 0 }, { sets: "x" }])).toBe(3);
});

test("a log's totals read the logged weight, a session's the entered one", () => {
  const set = { weight: "10", weightKg: "12", reps: "5" };
  expect(totalVolumeKg([{ setData: [set] }])).toBe(50);
  expect(setWeightKg(set)).toBe(12);
});

test("a set without the flag was done, except in a running session", () => {
  const sets = [lift(20, 10), lift(20, 10, { completed: true }), lift(100, 1, { completed: false })];
  const exercises = [{ setData: sets }];
  expect(loggedVolumeKg(sets)).toBe(400);
  expect(totalVolumeKg(exercises)).toBe(500);
  expect(totalReps(exercises, { completedOnly: true })).toBe(20);
  expect(sessionTotals(exercises)).toEqual({
    volumeKg: 200,
    loggedSets: 1,
    plannedSets: 3,
    averageRpe: null,
  });
  expect(nextSetIndex(sets)).toBe(0);
  expect(isExerciseComplete({ setData: sets })).toBe(false);
});

test("the mean effort leaves unrated sets out", () => {
  const done = (rpe: LoggedSet["rpe"]) => lift(20, 10, { rpe, completed: true });
  expect(sessionTotals([{ setRows: [done(8), done(9), done(null), done("")] }]).averageRpe).toBe(8.5);
});

test.each<[string, LoggedSet[], [number, number, number | null] | null]>([
  ["the heaviest, then the longest", [lift(60, 8), lift(60, 10), lift(55, 12)], [60, 10, null]],
  ["of equal ones the first", [lift(60, 10, { rpe: 8 }), lift(60, 10, { rpe: 9 })], [60, 10, 8]],
  ["never one that was only planned", [lift(100, 5, { completed: false }), lift(0, 12)], [0, 12, null]],
  ["none without weight and repetitions", [lift(0, 0)], null],
])("the top set is %s", (_, sets, top) => {
  expect(topSetOf(sets)).toEqual(top && { weightKg: top[0], reps: top[1], rpe: top[2] });
});

test("one-repetition maxima", () => {
  expect([estimateOneRepMax(100, 10), estimateOneRepMax(100, 1), estimateOneRepMax("x", 5)]).toEqual([
    133.3,
    100,
    null,
  ]);
  expect([
    bestOneRepMax([lift(100, 10), lift(120, 1)]),
    bestOneRepMax([lift(0, 0)]),
    bestOneRepMax([]),
  ]).toEqual([133.3, 0, null]);
});

test("a workout's moment", () => {
  expect(logWorkoutDate({ workoutDate: "", completedAt: "2026-03-05T10:00:00.000Z" })).toEqual(
    new Date("2026-03-05T10:00:00.000Z"),
  );
  expect(logWorkoutDate({ workoutDate: "2026-03-05" })).toEqual(new Date(2026, 2, 5));
  expect(logWorkoutDate({ workoutDate: "soon" })).toBeNull();
});

test("last, null and wrong shapes count as nothing", () => {
  for (const wrong of [null, undefined, "sets", {}] as never[]) {
    expect([nextSetIndex(wrong), totalVolumeKg(wrong), countExerciseSets(wrong), topSetOf(wrong)]).toEqual([
      0,
      0,
      0,
      null,
    ]);
  }
  expect(nextSetIndex([{ completed: true }, { completed: true }])).toBe(1);
});
