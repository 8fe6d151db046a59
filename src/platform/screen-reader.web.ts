import { focusOnceSeen } from "./focus-once-seen.web";

export const STEP_STANDS_AFTER = 0;

/** Whether a field has the focus. What is covered or on its way out has none. */
export const isTypedInBelow = (_start?: unknown): boolean =>
  document.activeElement?.matches("input, textarea, select") ?? false;

/** A browser's screen reader goes by the focus. */
export function readFrom(element: unknown): void {
  if (!(element instanceof HTMLElement) || isTypedInBelow()) return;
  if (!element.hasAttribute("tabindex")) {
    // A text is no stop for the keyboard, and who sees has no use for a frame around it.
    element.tabIndex = -1;
    element.style.outline = "none";
  }
  focusOnceSeen(element);
}
