import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { createRef } from "react";
import { Modal, type TextInput } from "react-native";
import { InApp } from "../../test/InApp";
import { AppModal } from "./AppModal";
import { FieldInput } from "./FieldInput";

jest.useFakeTimers();

test("a field that a dialog opens with asks for the keyboard once the dialog's window can have one", () => {
  const ref = createRef<TextInput>();
  render(
    <AppModal open animation="fade">
      <FieldInput testID="input" ref={ref} autoFocus />
    </AppModal>,
    { wrapper: InApp },
  );
  const focus = jest.mocked(ref.current?.focus as () => void).mockClear();
  // `ReactEditText.kt` requests the focus as soon as it is attached, which is too early here.
  expect(screen.getByTestId("input").props.autoFocus).toBe(false);
  fireEvent(screen.UNSAFE_getByType(Modal), "show");
  expect(focus).not.toHaveBeenCalled();
  act(() => void jest.advanceTimersByTime(1000));
  expect(focus).toHaveBeenCalledTimes(1);
});

test("a field selects its text only when it gets the focus, not while somebody types", () => {
  render(<FieldInput testID="input" selectTextOnFocus />, { wrapper: InApp });
  const selects = () => screen.getByTestId("input").props.selectTextOnFocus;
  expect(selects()).toBe(true);
  fireEvent(screen.getByTestId("input"), "focus");
  // `ReactEditText.kt` selects everything at the next layout, too, as long as this is true.
  expect(selects()).toBe(false);
  fireEvent(screen.getByTestId("input"), "blur");
  expect(selects()).toBe(true);
});
