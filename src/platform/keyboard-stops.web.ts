/** What only shows something is no stop for the keyboard. */
export function keepFromKeyboard(element: unknown): void {
  if (element instanceof HTMLElement) element.tabIndex = -1;
}
