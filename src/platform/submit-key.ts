import type { TextInputProps } from "react-native";

/** For a field of several lines: its return key submits, and the keyboard stays open. */
export const submittedByReturn = (onSubmit: () => void): TextInputProps => ({
  submitBehavior: "submit",
  onSubmitEditing: onSubmit,
});

/** For a button beside the field: a press on it leaves the field its focus. */
export const LEAVES_FOCUS: object = {};
