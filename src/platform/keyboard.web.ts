import type { TextInput } from "react-native";

/** The browser itself makes room for a phone's keyboard. */
export const useKeyboardHeight = (): number => 0;

/** Every scroll would take the focus, not only a drag. */
export const CLOSED_BY_DRAGS = "none";

export const typeInto = (field: TextInput | null): void => field?.focus();

const OPEN = { isOpening: false, hasShown: () => undefined };

/** All pages lie in the browser's one window. */
export const useWindowOpening = (_window: number) => OPEN;
