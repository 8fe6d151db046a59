import type { HistorySet } from "./exercise-statistics";
import { displayWeight, longDateTime, setSummary, shortDate, workoutInitials } from "./history-format";

test.each([
  [100, false, "100"],
  [82.5, false, "82.5"],
  [12_000, false, "12000"],
  [Number.NaN, false, "0"],
  [100, true, "220.5"],
  [117, true, "257.9"],
  [45.359237, true, "100"],
])("%d kg reads (in pounds: %s) %s", (kilograms, isImperial, text) => {
  expect(displayWeight(kilograms, isImperial)).toBe(text);
});

test.each([
  ["Push Day 2", "Pu"],
  ["#1 Legs", "1L"],
  ["💪 !", "·"],
  ["يوم الدفع", "يو"],
])("%s is shortened to %s", (name, initials) => {
  expect(workoutInitials(name)).toBe(initials);
});

test("a set tells weight and reps, or only the reps", () => {
  const set = { weightKg: 100, reps: 5 } as HistorySet;
  expect(setSummary(set, true, "Reps")).toBe("\u2066220.5 lb × 5\u2069");
  expect(setSummary({ ...set, weightKg: 0 }, false, "Reps")).toBe("\u20665 × Reps\u2069");
});

test("dates have Latin digits in every language", () => {
  const date = new Date(2026, 4, 3, 18, 5);
  expect(longDateTime(date, "de")).toMatch(/3\. Mai 2026.*18:05/);
  expect(shortDate(date, "ar")).toMatch(/3.*2026/);
});
