import { useState } from "react";
import type { TextInput } from "react-native";
import { KeyboardController, KeyboardEvents } from "react-native-keyboard-controller";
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
 * the back key closes the keyboard. What keeps clear of the phone's edge goes by `useEdgeRoom` (`ui/edge-room.ts`). The
 * browser makes the room itself; there it is always 0.
 */
export const useKeyboardHeight = height.useValue;

/** For lists that also scroll by themselves, such as at a new message: a drag over them closes the keyboard. */
export const CLOSED_BY_DRAGS = "on-drag";

/**
 * Lets somebody type into a field that they have touched. One that has the focus already is asked for the keyboard
 * alone: `focus()` does nothing there, and to take the focus away first would end what ends with it.
 */
export function typeInto(field: TextInput | null): void {
  if (field?.isFocused()) KeyboardController.setFocusTo("current");
  else field?.focus();
}

const WINDOW_SETTLES_IN = 250;

/**
 * Whether a new window of the system is still too young for a keyboard: Android opens one only where the window has the
 * focus, which it gets a moment after it has shown. Hand it the window's number, and `hasShown` to its `onShow`.
 */
export function useWindowOpening(window: number): { isOpening: boolean; hasShown: () => void } {
  const [settled, setSettled] = useState(0);
  return {
    isOpening: settled !== window,
    hasShown: () => void setTimeout(() => setSettled(window), WINDOW_SETTLES_IN),
  };
}
