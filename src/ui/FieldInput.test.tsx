import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { createRef } from "react";
import { Modal, type TextInput } from "react-native";
import { InApp } from "../../test/InApp";
import { FieldInput } from "./FieldInput";
import { NativePage } from "./NativePage";

jest.useFakeTimers();

test("a field that a dialog opens with asks for the keyboard once the dialog's window can have one", () => {
  const ref = createRef<TextInput>();
  render(
    <NativePage open animation="fade">
      <FieldInput testID="input" ref={ref} autoFocus />
    </NativePage>,
    { wrapper: InApp },
  );
  const focus = jest.mocked(ref.current?.focus as () => void).mockClear();
  // ReactEditText.kt asks for it as soon as it is attached, which is too early here.
  expect(screen.getByTestId("input").props.autoFocus).toBe(false);
  fireEvent(screen.UNSAFE_getByType(Modal), "show");
  expect(focus).not.toHaveBeenCalled();
  act(() => void jest.advanceTimersByTime(1000));
  expect(focus).toHaveBeenCalledTimes(1);
});
