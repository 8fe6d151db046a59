import { typedStepsGoal } from "./steps-goal";

test.each([
  ["", null],
  [" ", null],
  ["10000", 10_000],
  ["1", 1],
  ["100.000", 100_000],
  // A preset's "12,000", after the field has normalised the separator.
  ["12.000", 12_000],
  ["8.5", undefined],
  ["8.00", undefined],
  ["12000.000", undefined],
  ["0", undefined],
  ["0.500", undefined],
  ["100001", undefined],
  ["8k", undefined],
])("a goal typed as %p is %p", (text, goal) => {
  expect(typedStepsGoal(text)).toBe(goal);
});
