import { type Translate, translate } from "@/i18n/translate";
import type { RoutineExercise } from "./records";
import {
  exerciseSummary,
  formatRest,
  formatRestSeconds,
  repsLabel,
  repsOf,
  routineCounts,
  setCountOf,
  totalSetsOf,
} from "./row-summary";

const t: Translate = (key, params) => translate("en", key, params);
const sets = (...reps: (number | null)[]): RoutineExercise => ({
  setRows: reps.map((count, index) => ({ setNumber: index + 1, reps: count })).reverse(),
});

test.each<[string, RoutineExercise, number, string, [number, number] | null, string]>([
  ["sets alike", sets(10, 10, 10), 3, "10", [10, 10], "3 × 10"],
  ["falling reps", sets(12, 10, 8), 3, "12·10·8", [8, 12], "3 × 12·10·8"],
  ["a set without reps", sets(10, null, 8), 3, "10·–·8", [8, 10], "3 × 10·–·8"],
  [
    "sets saved as a list",
    { sets: 3, reps: 5, notes: { setTargets: [{ reps: 12 }, { reps: 10 }] } },
    2,
    "12·10",
    [10, 12],
    "2 × 12·10",
  ],
  ["only a number of sets", { setRows: [], sets: "4", reps: 8 }, 4, "8", [8, 8], "4 × 8"],
  ["reps as a text", { sets: 4, reps: " 8-12 " }, 4, "8-12", null, "4 sets"],
  ["nothing planned", {}, 0, "–", null, "3 sets"],
])("a row with %s", (_, row, count, label, range, summary) => {
  expect([setCountOf(row), repsLabel(row), exerciseSummary(row, t)]).toEqual([count, label, summary]);
  expect(repsOf(row)).toEqual(range && { minimum: range[0], maximum: range[1] });
  expect(totalSetsOf([row, row])).toBe(2 * count);
});

test.each([
  [undefined, "0s", "Off"],
  [45, "45s", "45s"],
  [60, "1:00", "1min"],
  [90, "1:30", "1min 30s"],
  ["600", "10:00", "10min"],
])("a rest of %s s", (rest, short, long) => {
  expect([formatRestSeconds(rest), formatRest(rest, t)]).toEqual([short, long]);
});

test.each([
  [{ exercises: [sets(1, 1, 1, 1), sets(1, 1, 1), { sets: 2 }] }, 3, 9],
  [{ _count: { exercises: 5 } }, 5, 5],
  [{ exercises: [], _count: { exercises: 5 }, setsCount: "12" }, 5, 12],
])("a workout %j has %d exercises and %d sets", (routine, exerciseCount, setCount) => {
  expect(routineCounts(routine)).toEqual({ exerciseCount, setCount });
});
