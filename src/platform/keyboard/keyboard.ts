import { useState } from "react";
import type { TextInput } from "react-native";
import { KeyboardController, KeyboardEvents } from "react-native-keyboard-controller";
import { createValueStore } from "../value-store";

const height = createValueStore(0);

// "Will" events let the screen change while the keyboard still moves. "Did" events correct an interrupted movement, and
// are the only ones when a dialog opens or closes.
for (const event of ["keyboardWillShow", "keyboardDidShow", "keyboardWillHide", "keyboardDidHide"] as const) {
  KeyboardEvents.addListener(event, (keyboard) => height.set(keyboard.height));
}

/**
 * The height that the keyboard covers at the bottom of the window, including the system's buttons; 0 while it is
 * closed. Make room for the keyboard by this and never by a field's focus, which Android doesn't remove when the back
 * key closes the keyboard. To keep clear of the phone's edge, use `useBottomInset` (`ui/bottom-inset.ts`). Browsers
 * make the room themselves; there it is always 0.
 */
export const useKeyboardHeight = height.useValue;

/** A drag over a list closes the keyboard. */
export const KEYBOARD_DISMISS_MODE = "on-drag";

/**
 * Opens the keyboard for a field that was touched. If the field has the focus already, `focus()` does nothing, and
 * blurring it first would end whatever ends with its focus. So then only the keyboard is requested.
 */
export function focusForTyping(field: TextInput | null): void {
  if (field?.isFocused()) KeyboardController.setFocusTo("current");
  else field?.focus();
}

const WINDOW_SETTLES_IN = 250;

/**
 * Whether a new `Modal` can't open the keyboard yet: Android requires its window to have the focus, which it gets a
 * moment after it is shown. `window` is the number of the opening; pass `hasShown` to its `onShow`.
 */
export function useWindowOpening(window: number): { isOpening: boolean; hasShown: () => void } {
  const [settled, setSettled] = useState(0);
  return {
    isOpening: settled !== window,
    hasShown: () => void setTimeout(() => setSettled(window), WINDOW_SETTLES_IN),
  };
}
