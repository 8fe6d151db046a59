/** What only shows something is no stop for the keyboard. */
export function keepFromKeyboard(element: unknown): void {
  if (element instanceof HTMLElement) element.tabIndex = -1;
}

/** What falls through to the ground takes the focus from nobody: a second tap on a row would end the typing in its sheet. */
function leaveFocus(event: MouseEvent): void {
  if (event.target === event.currentTarget) event.preventDefault();
}

/** What something else lies over is no stop for the keyboard, nor is what closes. The focus goes from there. */
export function keepStopsOut(element: unknown, isOut: boolean): void {
  if (!(element instanceof HTMLElement)) return;
  element.inert = isOut;
  if (isOut) element.parentElement?.addEventListener("mousedown", leaveFocus);
  else element.parentElement?.removeEventListener("mousedown", leaveFocus);
}

/** The same for a page of the system: what stands around it takes the focus back until it has gone. */
export function keepPageOut(page: unknown, isOut: boolean): void {
  if (!(page instanceof HTMLElement)) return;
  const around = page.parentElement;
  keepStopsOut(around, isOut);
  // Taps on it would fall through to what lies behind, which nobody has seen yet.
  around?.parentElement?.style.setProperty("pointer-events", isOut ? "auto" : "", "important");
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
