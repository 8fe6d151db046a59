/** Takes an element that only shows something out of the tab order. */
export function removeFromTabOrder(element: unknown): void {
  if (element instanceof HTMLElement) element.tabIndex = -1;
}

/**
 * A click that falls through inert content to its parent must not take the focus: a second tap on a row would end the
 * typing in the sheet that the row has opened.
 */
function leaveFocus(event: MouseEvent): void {
  if (event.target === event.currentTarget) event.preventDefault();
}

/** Takes covered or closing content out of the tab order, and the focus out of it. */
export function setInert(element: unknown, isOut: boolean): void {
  if (!(element instanceof HTMLElement)) return;
  element.inert = isOut;
  if (isOut) element.parentElement?.addEventListener("mousedown", leaveFocus);
  else element.parentElement?.removeEventListener("mousedown", leaveFocus);
}

/**
 * The same for a `Modal`. Not the modal itself but the element around it becomes inert: as a focus trap, it would take
 * the focus back until the modal is gone.
 */
export function setPageInert(page: unknown, isOut: boolean): void {
  if (!(page instanceof HTMLElement)) return;
  const around = page.parentElement;
  setInert(around, isOut);
  // Taps on it would fall through to the content behind, which the user hasn't seen yet.
  around?.parentElement?.style.setProperty("pointer-events", isOut ? "auto" : "", "important");
}

const BY_KEYBOARD = ["keydown", "keyup", "beforeinput", "input"];

function hold(event: Event): void {
  // It means "back", which a locked sheet refuses by itself.
  if (event instanceof KeyboardEvent && event.key === "Escape") return;
  event.preventDefault();
  event.stopPropagation();
}

/** Blocks keys in content that is locked for now. The focus stays there, or it would continue behind the sheet. */
export function blockTyping(element: unknown, isLocked: boolean): void {
  if (!(element instanceof HTMLElement)) return;
  for (const name of BY_KEYBOARD) {
    if (isLocked) element.addEventListener(name, hold, true);
    else element.removeEventListener(name, hold, true);
  }
}
