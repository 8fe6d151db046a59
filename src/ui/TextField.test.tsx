import { fireEvent, render, screen, within } from "@testing-library/react-native";
import { createRef, type ReactNode } from "react";
import { StyleSheet, type TextInput } from "react-native";
import { KeyboardController } from "react-native-keyboard-controller";
import type { ReactTestInstance } from "react-test-renderer";
import { I18nProvider } from "@/i18n/provider";
import { TextField, type TextFieldProps } from "./TextField";
import { ThemeProvider } from "./theme/ThemeProvider";

const App = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>{children}</ThemeProvider>
  </I18nProvider>
);

const show = (props: TextFieldProps) => {
  render(<TextField testID="input" {...props} />, { wrapper: App });
  return screen.getByTestId("input");
};

test.each<[string, TextFieldProps, string, string]>([
  ["a decimal field", { numeric: true }, " ١٢٫٥", "12.5"],
  ["a field for whole numbers", { numeric: true, decimal: false }, "١٫٥", "1.5"],
  ["a text field", {}, "١, ٢ ", "١, ٢ "],
])("%s reports what is typed", (_name, props, typed, reported) => {
  const onChangeText = jest.fn();
  fireEvent.changeText(show({ ...props, onChangeText }), typed);
  expect(onChangeText).toHaveBeenCalledWith(reported);
});

test.each<[string, TextFieldProps, string[]]>([
  ["an error without a text makes the help the error", { error: true, helperText: "Help" }, ["Help"]],
  ["an error with a text stands above the help", { error: "Wrong", helperText: "Help" }, ["Wrong", "Help"]],
  ["an error alone has no line", { error: true }, []],
])("%s", (_name, props, lines) => {
  show({ ...props, label: "Weight" });
  expect(screen.getAllByText(/./).map(({ props: { children } }) => children)).toEqual(["Weight", ...lines]);
});

test("a field's error is said as soon as it comes", () => {
  const liveRegion = () =>
    screen.root.findAll(({ type, props }) => typeof type === "string" && props["aria-live"] === "polite")[0];
  show({ label: "Weight" });
  const before = liveRegion();
  expect(before).toBeDefined();
  screen.rerender(<TextField label="Weight" error="Too heavy" />);
  expect(liveRegion()).toBe(before);
  expect(within(before as ReactTestInstance).getByText("Too heavy")).toBeTruthy();
});

test("the caller decides what it may, and a numeric field keeps its keyboard", () => {
  const ref = createRef<TextInput>();
  const { props } = show({
    ref,
    value: 0,
    numeric: true,
    decimal: false,
    keyboardType: "email-address",
    editable: false,
  });
  expect(props).toMatchObject({ value: "0", keyboardType: "number-pad", editable: false });
  expect(ref.current).not.toBeNull();
});

test("the border follows the focus, and the caller's handlers run as well", () => {
  const [onFocus, onBlur] = [jest.fn(), jest.fn()];
  const input = show({ onFocus, onBlur });
  const border = () => StyleSheet.flatten(input.parent?.parent?.parent?.props.style)?.borderWidth;
  fireEvent(input, "focus");
  const focused = border();
  fireEvent(input, "blur");
  expect([focused, border()]).toEqual([2, 1]);
  expect([onFocus.mock.calls.length, onBlur.mock.calls.length]).toEqual([1, 1]);
});

test("a search can be cleared while there is something to clear", () => {
  const onChangeText = jest.fn();
  const field = (props: TextFieldProps) => <TextField search onChangeText={onChangeText} {...props} />;
  render(field({ value: "oats" }), { wrapper: App });
  fireEvent.press(screen.getByLabelText("Clear search"));
  expect(onChangeText).toHaveBeenCalledWith("");
  for (const props of [{ value: "" }, { value: "oats", disabled: true }]) {
    screen.rerender(field(props));
    expect(screen.queryByLabelText("Clear search")).toBeNull();
  }
});

test("a password can be looked at", () => {
  const input = show({ secureTextEntry: true, revealable: true, value: "secret" });
  expect(input.props.secureTextEntry).toBe(true);
  fireEvent.press(screen.getByLabelText("Toggle password visibility"));
  expect(input.props.secureTextEntry).toBe(false);
});

test("a touch beside the text brings back a keyboard that the back key has closed", () => {
  const [ref, onBlur] = [createRef<TextInput>(), jest.fn()];
  const box = show({ ref, onBlur }).parent?.parent?.parent;
  // TextInputState.js: the field still has the focus, and then `focus()` does nothing.
  jest.mocked(ref.current?.isFocused as () => boolean).mockReturnValueOnce(true);
  fireEvent(box as never, "responderRelease");
  expect(KeyboardController.setFocusTo).toHaveBeenCalledWith("current");
  expect(onBlur).not.toHaveBeenCalled();
});
