import type { GestureResponderEvent, TextInput, TextInputProps } from "react-native";

/** For a field of several lines: its return key submits, and the keyboard stays open. */
export const submittedByReturn = (onSubmit: () => void): TextInputProps => ({
  submitBehavior: "submit",
  onSubmitEditing: onSubmit,
});

/** For a button beside the field: a press on it leaves the field its focus. */
export const LEAVES_FOCUS: object = {};

/** For what passes over some presses: those leave the field its focus, too. */
export const takesFocusIf = (_isMeant: (press: GestureResponderEvent) => boolean): object => LEAVES_FOCUS;

/** For what is ticked, chosen or switched. */
export const PRESSED_BY_SPACE: object = {};

/** Whoever has pressed such a button by a key of the keyboard types on in the field. Here it has the focus still. */
export const typeOnAfter = (_press: GestureResponderEvent, _field: TextInput | null): void => undefined;
