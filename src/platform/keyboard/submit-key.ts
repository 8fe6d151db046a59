import type { GestureResponderEvent, TextInput, TextInputProps } from "react-native";

/** For a field of several lines: its return key submits, and the keyboard stays open. */
export const submitOnEnter = (onSubmit: () => void): TextInputProps => ({
  submitBehavior: "submit",
  onSubmitEditing: onSubmit,
});

/** For a button beside the field: a press on it leaves the field its focus. */
export const KEEP_FIELD_FOCUS: object = {};

/** For a control that ignores some presses: these leave the field its focus, too. */
export const takesFocusIf = (_isMeant: (press: GestureResponderEvent) => boolean): object => KEEP_FIELD_FOCUS;

/** For checkboxes, options and switches. */
export const PRESSED_BY_SPACE: object = {};

/** Returns the focus to the field after such a button was pressed by keyboard. On a phone the field still has it. */
export const refocusAfterKeyPress = (_press: GestureResponderEvent, _field: TextInput | null): void =>
  undefined;
