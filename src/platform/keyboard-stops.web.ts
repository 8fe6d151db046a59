/** What only shows something is no stop for the keyboard. */
export function keepFromKeyboard(element: unknown): void {
  if (element instanceof HTMLElement) element.tabIndex = -1;
}

const BY_KEYBOARD = ["keydown", "keyup", "beforeinput", "input"];

function hold(event: Event): void {
  // The way back, which a locked sheet refuses by itself.
  if (event instanceof KeyboardEvent && event.key === "Escape") return;
  event.preventDefault();
  event.stopPropagation();
}

/** Hears no keys in what takes no changes for now. The focus stays where it is: from there it would go on behind the sheet. */
export function keepKeysOut(element: unknown, isLocked: boolean): void {
  if (!(element instanceof HTMLElement)) return;
  for (const name of BY_KEYBOARD) {
    if (isLocked) element.addEventListener(name, hold, true);
    else element.removeEventListener(name, hold, true);
  }
}
