import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { TextInput } from "react-native";
import { InApp } from "../../../../test/InApp";
import { SessionSetTable } from "./SessionSetTable";

jest.unmock("@/ui/use-pointer-events-once-seen");
jest.useFakeTimers();

test("the sets of an exercise that has just appeared ignore taps, which were meant for the one before", () => {
  const onToggle = jest.fn();
  const exercise = { key: "squat", exerciseId: "squat", setRows: [{}] };
  render(
    <SessionSetTable
      exercise={exercise as never}
      previousSets={[]}
      onChangeSet={jest.fn()}
      onToggleSet={onToggle}
    />,
    { wrapper: InApp },
  );
  const tick = () => fireEvent.press(screen.getByLabelText("Mark set 1 as done"));
  tick();
  expect(onToggle).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(300));
  tick();
  expect(onToggle).toHaveBeenCalledTimes(1);
});

test("“Next” on the keyboard leads from a set's weight to its repetitions, where “Done” closes the keyboard", () => {
  const focus = jest.spyOn(TextInput.prototype as TextInput, "focus");
  const exercise = { key: "squat", exerciseId: "squat", setRows: [{}, {}] };
  render(
    <SessionSetTable
      exercise={exercise as never}
      previousSets={[]}
      onChangeSet={jest.fn()}
      onToggleSet={jest.fn()}
    />,
    {
      wrapper: InApp,
    },
  );
  const weight = screen.getByLabelText("Set 2 weight in kg");
  expect(weight.props).toMatchObject({ returnKeyType: "next", submitBehavior: "submit" });
  fireEvent(weight, "submitEditing");
  expect(focus.mock.contexts.map(({ props }) => props.accessibilityLabel)).toEqual(["Set 2 reps"]);
  expect(screen.getByLabelText("Set 2 reps").props).toMatchObject({
    returnKeyType: "done",
    submitBehavior: "blurAndSubmit",
  });
});
