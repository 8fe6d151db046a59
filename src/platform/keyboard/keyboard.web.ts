import type { TextInput } from "react-native";

/** The browser itself makes room for a phone's keyboard. */
export const useKeyboardHeight = (): number => 0;

/** Every scroll would take the focus, not only a drag. */
export const KEYBOARD_DISMISS_MODE = "none";

export const focusForTyping = (field: TextInput | null): void => field?.focus();

const OPEN = { isOpening: false, hasShown: () => undefined };

/** In a browser, a `Modal` has no window of its own. */
export const useWindowOpening = (_window: number) => OPEN;
