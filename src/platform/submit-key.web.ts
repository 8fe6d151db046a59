import type { GestureResponderEvent, TextInput, TextInputProps } from "react-native";
import { tapOf } from "./tap.web";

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

/** For what passes over some presses: those leave the field its focus, too. */
export const takesFocusIf = (isMeant: (press: GestureResponderEvent) => boolean): object => ({
  onMouseDown: (event: MouseEvent & GestureResponderEvent) => {
    if (!isMeant(event)) event.preventDefault();
  },
});

const ANSWERS_SPACE = ["checkbox", "combobox", "menuitem", "radio", "switch", "tab"];

/** For what is ticked, chosen or switched: by itself only a button hears that key. */
export const PRESSED_BY_SPACE: object = {
  onKeyDown: (press: KeyboardEvent & { currentTarget: HTMLElement }) => {
    const { key, target, currentTarget, repeat } = press;
    if (key !== " " || target !== currentTarget || !ANSWERS_SPACE.includes(currentTarget.role ?? "")) return;
    // The page would scroll.
    press.preventDefault();
    if (!repeat) currentTarget.click();
  },
};

/** Whoever has pressed such a button by a key types on in the field: the button may be gone, or off. */
export function typeOnAfter(press: GestureResponderEvent, field: TextInput | null): void {
  if (!tapOf(press as unknown as UIEvent)) field?.focus();
}
