import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { InApp } from "../../../test/InApp";
import { MultiValueInput } from "./MultiValueInput";
import { ToggleRow } from "./ToggleRow";

const heard = jest.fn();
function Sports({ start }: { start: string[] }) {
  const [value, setValue] = useState(start);
  return (
    <MultiValueInput
      title="Sports"
      options={["yoga", "boxing"]}
      getOptionLabel={(option) => option.toUpperCase()}
      value={value}
      onChange={(next) => {
        heard(next);
        setValue(next);
      }}
    />
  );
}

test.each([
  [[], "Select"],
  [["a", "b", "c"], "A, B, C"],
  [["a", "b", "c", "d", "e"], "A, B, C \u200e+2"],
])("sums up %j", (start, summary) => {
  render(<Sports start={start} />, { wrapper: InApp });
  expect(screen.getByText(summary)).toBeTruthy();
});

test("ticking tidies the whole list, unticking takes away one value and no more", () => {
  render(<Sports start={[" climbing ", "yoga"]} />, { wrapper: InApp });
  fireEvent.press(screen.getByLabelText("Sports"));
  fireEvent.press(screen.getByRole("checkbox", { name: "YOGA" }));
  expect(heard).toHaveBeenLastCalledWith([" climbing "]);
  fireEvent.press(screen.getByRole("checkbox", { name: "BOXING" }));
  expect(heard).toHaveBeenLastCalledWith(["climbing", "boxing"]);

  const field = screen.getByPlaceholderText("Add");
  fireEvent.changeText(field, " boxing ");
  fireEvent(field, "submitEditing");
  expect(heard).toHaveBeenLastCalledWith(["climbing", "boxing"]);
  fireEvent.changeText(field, "  ");
  fireEvent(field, "submitEditing");
  expect(heard).toHaveBeenCalledTimes(3);
});

test("a setting is one switch, with its name, its state and its hint; a press anywhere on the row turns it over", () => {
  const onChange = jest.fn();
  const row = { label: "Listed", hint: "Clients find you", checked: true, onChange };
  const { rerender } = render(<ToggleRow {...row} />, { wrapper: InApp });
  const [itself, ...others] = screen.getAllByRole("switch");
  expect(others).toEqual([]);
  expect(itself).toBe(screen.getByRole("switch", { name: "Listed", checked: true, disabled: false }));
  expect(itself).toHaveAccessibilityValue({ text: "Clients find you" });
  fireEvent.press(screen.getByText("Listed"));
  expect(onChange).toHaveBeenLastCalledWith(false);
  rerender(<ToggleRow {...row} hint={undefined} checked={false} disabled />);
  const { accessibilityValue } = screen.getByRole("switch", { checked: false, disabled: true }).props;
  expect(accessibilityValue).toMatchObject({ text: "" });
  fireEvent.press(screen.getByText("Listed"));
  expect(onChange).toHaveBeenCalledTimes(1);
});
