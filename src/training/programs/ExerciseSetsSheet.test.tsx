import { fireEvent, render, screen } from "@testing-library/react-native";
import type { RoutineExercise } from "@/domain/training/records";
import { InApp } from "../../../test/InApp";
import { ExerciseSetsSheet } from "./ExerciseSetsSheet";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

const FALLING: RoutineExercise = {
  id: "row",
  exercise: { name: "Squat" },
  restSeconds: 90,
  setRows: [12, 10, 8].map((reps, index) => ({ setNumber: index + 1, reps })),
};

const onSave = jest.fn();
const sheet = (row: RoutineExercise | null, busy = false) => (
  <ExerciseSetsSheet row={row} busy={busy} onClose={jest.fn()} onSave={onSave} />
);
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));

beforeEach(() => {
  onSave.mockClear();
});

test("changing the rest keeps falling reps; changing the sets makes them all alike", () => {
  const { rerender } = render(sheet(FALLING), { wrapper: InApp });
  press("2:00");
  press("Save · 3 × 12·10·8");
  press("2:00");
  press("Save · 3 × 12·10·8");
  press("Increase Sets");
  // A refetched row, also with other values, doesn't reset the form.
  rerender(sheet({ ...FALLING, restSeconds: 30, setRows: [{ reps: 5 }] }));
  press("Save · 4 × 12");
  expect(onSave.mock.calls).toEqual([
    [{ restSeconds: 120 }],
    [{ restSeconds: null }],
    [{ restSeconds: null, setCount: 4, reps: 12 }],
  ]);

  rerender(sheet(null));
  rerender(sheet(FALLING));
  press("Save · 3 × 12·10·8");
  expect(onSave).toHaveBeenLastCalledWith({});

  const question = () => screen.queryByText("Discard what you entered?");
  press("Increase Sets");
  press("Decrease Sets");
  press("Close");
  expect(question()).toBeNull();
  press("Increase Sets");
  press("Close");
  expect(question()).toBeOnTheScreen();
});

test.each<[string, RoutineExercise, string, object]>([
  ["a number of sets", { sets: 4, reps: 8 }, "Save · 4 × 8", {}],
  ["reps as a text", { sets: 4, reps: "8-12" }, "Save · 4 × 8-12", {}],
  ["nothing planned", {}, "Save · 1 × 10", { setCount: 1, reps: 10 }],
])("a row with %s is saved as the button says", (_, row, label, expected) => {
  render(sheet(row), { wrapper: InApp });
  press(label);
  expect(onSave.mock.calls).toEqual([[expected]]);
});

test("while it saves, it can't be saved again", () => {
  render(sheet(FALLING, true), { wrapper: InApp });
  fireEvent.press(screen.getByRole("button", { name: /^Save/ }));
  expect(onSave).not.toHaveBeenCalled();
});
