import type { TextInputProps } from "react-native";

/** With the shift key it begins a line; while letters are being composed, it chooses among them. */
export const submittedByReturn = (onSubmit: () => void): TextInputProps => ({
  onKeyPress: (event) => {
    const pressed = event.nativeEvent as unknown as KeyboardEvent;
    if (pressed.key !== "Enter" || pressed.shiftKey || pressed.isComposing) return;
    event.preventDefault();
    onSubmit();
  },
});

/** For a button beside the field: a press on it leaves the field its focus, as on the phone. */
export const LEAVES_FOCUS: object = { onMouseDown: (event: MouseEvent) => event.preventDefault() };
