/** What only shows something is no stop for the keyboard. */
export function keepFromKeyboard(element: unknown): void {
  if (element instanceof HTMLElement) element.tabIndex = -1;
}

/** Ends the typing in what takes no changes for now, and keeps the keyboard from going on to its buttons. */
export function keepKeysOut(element: unknown, isLocked: boolean): void {
  if (element instanceof HTMLElement) element.inert = isLocked;
}
