/** The browser itself makes room for a phone's keyboard. */
export const useKeyboardHeight = (): number => 0;
