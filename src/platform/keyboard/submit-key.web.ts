import type { GestureResponderEvent, TextInput, TextInputProps } from "react-native";
import { tapOf } from "../touch/tap.web";

/** Shift+Enter begins a new line, and while an IME composes letters, Enter chooses among them. */
export const submitOnEnter = (onSubmit: () => void): TextInputProps => ({
  onKeyPress: (event) => {
    const pressed = event.nativeEvent as unknown as KeyboardEvent;
    if (pressed.key !== "Enter" || pressed.shiftKey || pressed.isComposing) return;
    event.preventDefault();
    onSubmit();
  },
});

/** For a button beside the field: a press on it leaves the field its focus, as on the phone. */
export const KEEP_FIELD_FOCUS: object = { onMouseDown: (event: MouseEvent) => event.preventDefault() };

/** For a control that ignores some presses: these leave the field its focus, too. */
export const takesFocusIf = (isMeant: (press: GestureResponderEvent) => boolean): object => ({
  onMouseDown: (event: MouseEvent & GestureResponderEvent) => {
    if (!isMeant(event)) event.preventDefault();
  },
});

const ANSWERS_SPACE = ["checkbox", "combobox", "menuitem", "radio", "switch", "tab"];

/** For checkboxes, options and switches: by itself, a browser presses only buttons by the space key. */
export const PRESSED_BY_SPACE: object = {
  onKeyDown: (press: KeyboardEvent & { currentTarget: HTMLElement }) => {
    const { key, target, currentTarget, repeat } = press;
    if (key !== " " || target !== currentTarget || !ANSWERS_SPACE.includes(currentTarget.role ?? "")) return;
    // The page would scroll.
    press.preventDefault();
    if (!repeat) currentTarget.click();
  },
};

/** Returns the focus to the field after such a button was pressed by keyboard: the button may be gone or disabled. */
export function refocusAfterKeyPress(press: GestureResponderEvent, field: TextInput | null): void {
  if (!tapOf(press as unknown as UIEvent)) field?.focus();
}
