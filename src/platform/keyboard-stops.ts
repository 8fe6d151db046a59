/** What only shows something is no stop for the keyboard. A phone goes by what can be touched. */
export const keepFromKeyboard = (_element: unknown): void => undefined;
