import { fireEvent, render, screen } from "@testing-library/react-native";
import { emptyExerciseRow } from "@/domain/training/training-form";
import { InApp } from "../../../test/InApp";
import { TrainingDayTabs, type TrainingDayTabsProps } from "./TrainingDayTabs";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

const calls = { onChange: jest.fn(), onAddDay: jest.fn(), onRemoveDay: jest.fn(), onRenameDay: jest.fn() };
const show = (props: Partial<TrainingDayTabsProps>) =>
  render(<TrainingDayTabs activeDay={0} {...calls} {...props} />, { wrapper: InApp });
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));

beforeEach(() => jest.clearAllMocks());

test.each<[number | string, number, boolean, boolean]>([
  [0, 1, true, false],
  [9, 7, false, true],
  ["many", 3, true, true],
])("%s days a week are %d tabs", (daysPerWeek, tabs, canAdd, canRemove) => {
  show({ daysPerWeek });
  expect(screen.getAllByRole("tab")).toHaveLength(tabs);
  expect(screen.queryByRole("button", { name: "Add day" }) !== null).toBe(canAdd);
  expect(screen.queryAllByRole("button", { name: /^Remove/ })).toHaveLength(canRemove ? 1 : 0);
});

test("renaming a day begins with its own name, and passes the new one on as typed", () => {
  show({ sessionNames: ["  ", "Legs"] });
  press("Rename Day 1");
  const field = screen.getByPlaceholderText(/leave as Day 1$/);
  expect(field.props.value).toBe("  ");
  fireEvent.changeText(field, "Push ");
  press("Save");
  expect(calls.onRenameDay.mock.calls).toEqual([[0, "Push "]]);
});

test("the confirmation for removing a day counts its exercises, but none beyond the last day", () => {
  const exercises = [1, 1, 5].map((dayOfWeek) => emptyExerciseRow({ dayOfWeek }));
  const { rerender } = show({ activeDay: 1, exercises, sessionNames: ["", "Legs"] });
  expect(screen.getAllByRole("tab", { name: /\(/ })).toHaveLength(1);
  press("Remove Legs");
  screen.getByText("Remove “Legs” and its 2 exercises from this program?");
  press("No");
  expect(calls.onRemoveDay).not.toHaveBeenCalled();
  press("Remove Legs");
  press("Yes");
  expect(calls.onRemoveDay.mock.calls).toEqual([[1]]);

  rerender(<TrainingDayTabs activeDay={2} exercises={exercises} {...calls} />);
  press("Remove Day 3");
  screen.getByText("Remove “Day 3” from this program?");
});
