import { KeyboardEvents } from "react-native-keyboard-controller";
import { createValueStore } from "./value-store";

const height = createValueStore(0);

// "Will" lets a screen change while the keyboard still moves. "Did" puts right what a broken-off movement left, and
// is all that comes when a dialog opens or closes.
for (const event of ["keyboardWillShow", "keyboardDidShow", "keyboardWillHide", "keyboardDidHide"] as const) {
  KeyboardEvents.addListener(event, (keyboard) => height.set(keyboard.height));
}

/**
 * How much of the window the keyboard covers, from its lower edge, with the system's buttons; 0 while it is closed.
 * Whatever makes room for the keyboard goes by this and never by a field's focus, which Android leaves where it is when
 * the back key closes the keyboard. What keeps clear of the phone's edge needs
 * `Math.max(0, insets.bottom - useKeyboardHeight())`. The browser makes the room itself; there it is always 0.
 */
export const useKeyboardHeight = height.useValue;
