import { fireEvent, render, screen } from "@testing-library/react-native";
import { emptyExerciseRow, emptySetRow, emptyTrainingForm } from "@/domain/training/training-form";
import { dayWithUnreadableWeight } from "@/domain/training/typed-weights";
import { InApp } from "../../../test/InApp";
import { WorkoutExerciseCard } from "./WorkoutExerciseCard";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));
jest.mock("../library/ExerciseDetailSheet", () => ({ ExerciseDetailSheet: () => null }));

const calls = {
  onChange: jest.fn(),
  onRemove: jest.fn(),
  onAddSet: jest.fn(),
  onUpdateSet: jest.fn(),
  onRemoveSet: jest.fn(),
};
const show = (row: Parameters<typeof emptyExerciseRow>[0]) =>
  render(<WorkoutExerciseCard row={emptyExerciseRow(row)} {...calls} />, { wrapper: InApp });
const button = (name: string) => screen.getByRole("button", { name });

beforeEach(() => jest.clearAllMocks());

test("weight, reps and removal apply to a single set, and the last set can't be removed", () => {
  const setRows = ["a", "b"].map((localId) => emptySetRow({ localId }));
  const { rerender } = show({ exerciseId: "squat", exerciseName: "Squat", setRows });
  const [, secondWeight] = screen.getAllByLabelText("Kg");
  const [firstReps] = screen.getAllByLabelText("Reps");
  if (!secondWeight || !firstReps) throw new Error("no fields");
  fireEvent.changeText(secondWeight, "٦٢٫٥");
  fireEvent.changeText(firstReps, "8");
  expect(calls.onUpdateSet.mock.calls).toEqual([
    ["b", { weightKg: "62.5" }],
    ["a", { reps: "8" }],
  ]);
  // The first "Delete" is the exercise's own.
  const [, , removeSecond] = screen.getAllByRole("button", { name: "Delete" });
  if (removeSecond) fireEvent.press(removeSecond);
  expect(calls.onRemoveSet.mock.calls).toEqual([["b"]]);

  rerender(<WorkoutExerciseCard row={emptyExerciseRow()} {...calls} />);
  expect(screen.getAllByRole("button", { name: "Delete" })).toHaveLength(1);
});

test.each([
  ["", "30s"],
  ["0", "30s"],
  ["75", ""],
  ["120", "120s"],
])("a rest of '%s' reads %s", (restSeconds, text) => {
  show({ restSeconds });
  expect(screen.getByRole("combobox").props.accessibilityValue).toMatchObject({ text });
  expect(calls.onChange).not.toHaveBeenCalled();
});

test("removing an exercise needs a confirmation; one that isn't in the library has no details", () => {
  show({ exerciseName: "" });
  expect(button("View Exercise details")).toBeDisabled();
  fireEvent.press(button("Delete"));
  screen.getByText("Remove “Exercise” from this workout day?");
  fireEvent.press(screen.getAllByRole("button", { name: "Delete" }).at(-1) ?? button("Delete"));
  expect(calls.onRemove).toHaveBeenCalledTimes(1);
});

test("finds the first day with an unreadable weight; an empty one is valid", () => {
  const formWith = (...weights: string[]) =>
    emptyTrainingForm({
      exercises: weights.map((weightKg, index) =>
        emptyExerciseRow({ dayOfWeek: 2 - index, setRows: [emptySetRow(), emptySetRow({ weightKg })] }),
      ),
    });
  expect(dayWithUnreadableWeight(formWith("1.2.5", "1,234.5", "20"))).toBe(1);
  expect(dayWithUnreadableWeight(formWith("", "22.6796", "0"))).toBeNull();
});
