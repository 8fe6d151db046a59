import type { LoggedSet, WorkoutLog } from "./records";
import { buildSessionSummary } from "./session-summary";
import {
  logsByIsoDate,
  recentPersonalRecords,
  weekBowlStates,
  weekStartOf,
  workoutSummaryStatsFromLog,
} from "./training-week";

// Moments of the device's own time zone, as the server gives them back.
const at = (day: number, hour = 18) => new Date(2026, 2, day, hour).toISOString();
const friday = new Date(2026, 2, 13, 9);

const log = (
  day: number,
  lifts: Record<string, (number | LoggedSet)[]> = {},
  more: WorkoutLog = {},
): WorkoutLog => ({
  id: `log-${day}`,
  workoutDate: at(day),
  exercises: Object.entries(lifts).map(([id, sets]) => ({
    exercise: { id, name: { en: id } },
    setData: sets.map((set) => (typeof set === "number" ? { weight: set, reps: 1 } : set)),
  })),
  ...more,
});

test("a week from Monday, with what was done, missed and is still planned", () => {
  const logs = [
    log(9, {}, { id: "late", workoutDate: at(9, 23) }),
    log(9),
    log(10, {}, { isCompleted: false }),
    log(12, {}, { workoutDate: "2026-03-12" }),
    log(11, {}, { workoutDate: null }),
  ];
  const week = (today: Date, ...plannedWeekdayIndexes: number[]) =>
    weekBowlStates({ logsByIso: logsByIsoDate(logs), plannedWeekdayIndexes, today });
  expect(week(friday, 1, 2, 4, 5).map((day) => day.state)).toEqual([
    "done",
    "missed",
    "missed",
    "done",
    "today",
    "planned",
    "rest",
  ]);
  expect(week(friday)[0]).toMatchObject({ iso: "2026-03-09", latestLog: { id: "late" } });
  expect(weekStartOf(new Date(2026, 2, 15, 23))).toEqual(new Date(2026, 2, 9, 12));
  expect(weekStartOf(new Date(2026, 2, 9, 0))).toEqual(new Date(2026, 2, 9, 12));
});

test("the week in which the clocks change has seven days", () => {
  for (const month of [2, 3, 8, 9, 10]) {
    for (let day = 1; day < 29; day += 7) {
      const week = weekBowlStates({
        logsByIso: new Map(),
        plannedWeekdayIndexes: [],
        today: new Date(2026, month, day),
      });
      expect(new Set(week.map(({ iso }) => iso)).size).toBe(7);
    }
  }
});

describe("new records", () => {
  const records = (...logs: WorkoutLog[]) =>
    recentPersonalRecords(logs, "en", friday).map(({ name, weightKg, deltaKg }) => [name, weightKg, deltaKg]);
  const twice = (day: number, ...goes: number[][]) => ({
    ...log(day),
    exercises: goes.flatMap((sets) => log(day, { Squat: sets }).exercises ?? []),
  });
  const open = (weight: number) => ({ weight, reps: 1, completed: false });

  test.each<[string, WorkoutLog[], unknown[]]>([
    ["beat an earlier lift", [log(11, { Squat: [85] }), log(3, { Squat: [80] })], [["Squat", 85, 5]]],
    ["are no first lifts", [log(11, { Squat: [85] })], []],
    [
      "count against the record before",
      [log(9, { Squat: [80] }), log(11, { Squat: [85] }), log(12, { Squat: [90] })],
      [["Squat", 90, 5]],
    ],
    ["are at most six days old", [log(1, { Squat: [80] }), log(6, { Squat: [85] })], []],
    ["include the sixth day before", [log(1, { Squat: [80] }), log(7, { Squat: [85] })], [["Squat", 85, 5]]],
    [
      "are not hidden by a planned weight",
      [log(3, { Squat: [80, open(200)] }), log(11, { Squat: [85] })],
      [["Squat", 85, 5]],
    ],
    ["are no second go in a first workout", [twice(11, [80], [85])], []],
    [
      "count once in a workout with two goes",
      [log(3, { Squat: [70] }), twice(11, [80], [85])],
      [["Squat", 85, 15]],
    ],
  ])("%s", (_, logs, expected) => {
    expect(records(...logs)).toEqual(expected);
  });

  test("the three newest are shown, each with its share of the heaviest", () => {
    const lifts = { A: 10, B: 100, C: 80, D: 60 };
    const before = log(1, Object.fromEntries(Object.keys(lifts).map((name) => [name, [5]])));
    const logs = Object.entries(lifts).map(([name, weight], index) => log(9 + index, { [name]: [weight] }));
    const shown = recentPersonalRecords([before, ...logs], "en", friday);
    expect(shown.map(({ name, shareOfBest }) => [name, shareOfBest])).toEqual([
      ["D", 0.6],
      ["C", 0.8],
      ["B", 1],
    ]);
  });
});

test("a past workout is summed up as it was then", () => {
  const before = log(2, { Squat: [80, { weight: 200, reps: 1, completed: false }] });
  const workout = log(5, { Squat: [90], Row: [40] }, { duration: "1.5" });
  const logs = [log(9, { Squat: [120] }), workout, before];
  const stats = workoutSummaryStatsFromLog(workout, "Legs", "en", logs);
  expect(stats).toMatchObject({ title: "Legs", durationSeconds: 90, workoutDate: at(5) });
  expect(stats.exercises.map((exercise) => exercise.previousBestOneRepMax)).toEqual([80, null]);
  expect(buildSessionSummary(stats).prCount).toBe(2);
});
