import { fireEvent, render, screen } from "@testing-library/react-native";
import { TextInput } from "react-native";
import { InApp } from "../../../../test/InApp";
import { SessionSetTable } from "./SessionSetTable";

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
