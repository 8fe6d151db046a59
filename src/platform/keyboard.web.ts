import type { TextInput } from "react-native";

/** The browser itself makes room for a phone's keyboard. */
export const useKeyboardHeight = (): number => 0;

export const typeInto = (field: TextInput | null): void => field?.focus();

const OPEN = { isOpening: false, hasShown: () => undefined };

/** All pages lie in the browser's one window. */
export const useWindowOpening = (_window: number) => OPEN;
