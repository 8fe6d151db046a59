import {
  historyRowsOf,
  historySessions,
  personalRecords,
  progressSeries,
  setMedals,
} from "./exercise-statistics";
import type { ExerciseHistoryRow, LoggedSet, WorkoutLog } from "./records";

const row = (day: number, ...sets: [weight: unknown, reps: unknown][]): ExerciseHistoryRow => ({
  id: day,
  workoutName: `Day ${day}`,
  workoutDate: `2026-03-${String(day).padStart(2, "0")}T09:00:00.000Z`,
  setData: sets.map(([weight, reps]) => ({ weight, reps }) as LoggedSet),
});

test("sets keep the number that they had in the workout", () => {
  const [session] = historySessions([row(4, [60, 12], [60, 0], ["62.5", "10"])]);
  expect(session?.sets.map(({ key, number, reps }) => [key, number, reps])).toEqual([
    ["4-0", 1, 12],
    ["4-2", 3, 10],
  ]);
  expect(session).toMatchObject({ workoutName: "Day 4", sets: [{ volumeKg: 720 }, { weightKg: 62.5 }] });
});

test.each([
  [82.5, 1, 83],
  [100, 5, 117],
  [82.5, 12, 116],
  [0, 8, null],
  [-20, 8, null],
])("%d kg for %d gives a one-rep maximum of %p", (weight, reps, maximum) => {
  expect(historySessions([row(1, [weight, reps])])[0]?.sets[0]?.oneRepMax).toBe(maximum);
});

test("a workout without a date or without a set done is none", () => {
  const open = { weight: 60, reps: 5, completed: false };
  const rows = [
    { ...row(1, [60, 5]), workoutDate: null },
    { ...row(2, [60, 5]), workoutDate: "soon" },
    { ...row(3), setRows: [open] },
    { id: 4, workoutDate: "2026-03-04" },
    row(5, [60, 0]),
    row(6, [60, 5]),
    row(7, [60, 5]),
  ];
  expect(historySessions(rows).map(({ id }) => id)).toEqual([7, 6]);
  expect(historySessions(null)).toEqual([]);
});

test("with equal values the medal goes to the oldest set and the record to the newest session", () => {
  const sessions = historySessions([
    row(2, [100, 3], [100, 3]),
    row(9, [80, 10], [100, 3]),
    row(5, [0, 12], [60, 3]),
  ]);
  const medals = setMedals(sessions);
  const rankOf = (key: string, metric: string) =>
    medals.get(key)?.find((medal) => medal.metric === metric)?.rank;
  expect(["2-0", "2-1", "9-0", "9-1", "5-1"].map((key) => rankOf(key, "weightKg"))).toEqual([
    1,
    undefined,
    2,
    undefined,
    3,
  ]);
  expect(medals.get("5-0")).toEqual([{ metric: "reps", rank: 1 }]);
  expect(medals.get("2-0")?.map(({ metric }) => metric)).toEqual([
    "oneRepMax",
    "weightKg",
    "volumeKg",
    "reps",
  ]);
  expect(medals.has("2-1")).toBe(false);
  expect(setMedals([...sessions].reverse())).toEqual(medals);

  const records = personalRecords(sessions);
  expect(records.weightKg).toMatchObject({ value: 100, date: sessions[0]?.date, set: { key: "9-1" } });
  expect(records.reps).toMatchObject({ value: 12, set: { key: "5-0" } });
  expect(records).toMatchObject({ sessionVolumeKg: { value: 1100 }, sessionCount: 3 });
  expect(progressSeries(sessions).map(({ weightKg, oneRepMax }) => [weightKg, oneRepMax])).toEqual([
    [100, 110],
    [60, 66],
    [100, 110],
  ]);
});

test("body weight alone earns records in repetitions only", () => {
  const sessions = historySessions([row(1, [0, 8], [0, 10])]);
  expect(personalRecords(sessions)).toMatchObject({
    oneRepMax: null,
    weightKg: null,
    volumeKg: null,
    reps: { value: 10 },
    sessionVolumeKg: null,
  });
  expect(progressSeries(sessions)).toMatchObject([{ oneRepMax: 0, weightKg: 0 }]);
});

test("the history of an exercise out of whole workouts", () => {
  const squat = (weight: number) => ({ exerciseId: "squat", setData: [{ weight, reps: 5 }] });
  const logs: WorkoutLog[] = [
    { id: "a", workoutDate: "2026-03-01T09:00:00.000Z", name: "Legs", exercises: [squat(80), squat(90)] },
    { id: "b", workoutDate: "2026-03-02T09:00:00.000Z", exercises: [{ exerciseId: "bench" }] },
    { id: "c", completedAt: "2026-03-03T09:00:00.000Z", exercises: [squat(100)] },
    { id: "d", workoutDate: "2026-03-04T09:00:00.000Z", isCompleted: false, exercises: [squat(200)] },
  ];
  const sessions = historySessions(historyRowsOf(logs, "squat"));
  expect(sessions.map(({ id, workoutName, sets }) => [id, workoutName, sets.length])).toEqual([
    ["c", null, 1],
    ["a", "Legs", 2],
  ]);
});
