import { focusOnceSeen } from "../keyboard/focus-once-seen.web";
import { nextFrame } from "../screen/next-frame";

export const STEP_STANDS_AFTER = 0;

/** Whether a field has the focus. Covered or closing ones never have it. */
export const hasFocusedField = (_start?: unknown): boolean =>
  document.activeElement?.matches("input, textarea, select") ?? false;

/** A browser's screen reader goes by the focus. */
export function moveScreenReaderTo(element: unknown): void {
  if (!(element instanceof HTMLElement) || hasFocusedField()) return;
  if (!element.hasAttribute("tabindex")) {
    // Focusable, but neither in the tab order nor with a visible outline.
    element.tabIndex = -1;
    element.style.outline = "none";
  }
  focusOnceSeen(element);
}

const MOST_FRAMES = 100;

/**
 * Moves the screen reader to the first heading of a new page, unless the control that led there still has the focus,
 * like a tab in the bar.
 */
export async function moveScreenReaderToPage(): Promise<void> {
  for (let frame = 0; frame < MOST_FRAMES; frame++) {
    await nextFrame();
    if (document.activeElement !== document.body) return;
    const first = document.querySelector("[role=heading]:not([inert] *)");
    if (first) return moveScreenReaderTo(first);
  }
}
