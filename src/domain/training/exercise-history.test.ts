import { previousExerciseStats, previousSetRows, withLoggedSetsOnly } from "./exercise-history";
import type { LoggedSet, WorkoutLog } from "./records";

const at = new Date("2026-03-10T12:00:00.000Z").getTime();
const log = (day: number | null, ...exercises: [string, LoggedSet[]][]): WorkoutLog => ({
  id: `log-${day}`,
  workoutDate: day === null ? null : `2026-03-${String(day).padStart(2, "0")}T09:00:00.000Z`,
  exercises: exercises.map(([exerciseId, setData]) => ({ exerciseId, setData })),
});
const open = { completed: false };

test("the last top set comes from the newest workout in which one was done", () => {
  const logs = [
    log(1, ["squat", [{ weight: 90, reps: 5 }]]),
    log(9, ["squat", [{ weight: 200, reps: 1, ...open }]]),
    log(5, ["bench", [{ weight: 60, reps: 8 }]], ["squat", [{ weight: 80, reps: 6 }]]),
  ];
  expect(previousExerciseStats(logs, "squat", at)).toEqual({
    weightKg: 80,
    reps: 6,
    daysAgo: 5,
    bestOneRepMax: 200,
  });
  expect(previousSetRows(logs, "squat")).toEqual([{ weightKg: 80, reps: 6 }]);
  expect(logs.map(({ id }) => id)).toEqual(["log-1", "log-9", "log-5"]);
});

test("a weight that was planned but not lifted hides no record", () => {
  const logs = [
    log(1, [
      "squat",
      [
        { weight: 90, reps: 1 },
        { weight: 200, reps: 1, ...open },
      ],
    ]),
  ];
  expect(previousExerciseStats(withLoggedSetsOnly(logs), "squat", at).bestOneRepMax).toBe(90);
  expect(logs[0]?.exercises?.[0]?.setData).toHaveLength(2);
});

test("workouts without a date come last and are no days ago", () => {
  const logs = [log(null, ["row", [{ weight: 50, reps: 5 }]]), log(2, ["row", [{ weight: 0, reps: 0 }]])];
  expect(previousExerciseStats(logs, "row", at)).toMatchObject({ weightKg: 50, daysAgo: null });
  expect(previousSetRows(logs, "row")).toEqual([{ weightKg: 50, reps: 5 }]);
});

test("nothing is known of an exercise that was never done", () => {
  const nothing = { weightKg: null, reps: null, daysAgo: null, bestOneRepMax: null };
  expect(previousExerciseStats([log(1, ["squat", []])], "bench", at)).toEqual(nothing);
  expect(previousExerciseStats(null, null, at)).toEqual(nothing);
  expect(previousSetRows([], "")).toEqual([]);
});

test("a list of workouts is sorted only once, however often a session reads it", () => {
  let reads = 0;
  const logs: WorkoutLog[] = [
    {
      workoutDate: "2026-03-01",
      get exercises() {
        reads += 1;
        return [{ exerciseId: "squat", setData: [{ weight: 90, reps: 5 }] }];
      },
    },
  ];
  for (const id of ["squat", "bench", "squat"]) previousExerciseStats(logs, id, at);
  previousSetRows(logs, "squat");
  expect(reads).toBe(1);
});
