import { focusOnceSeen } from "./focus-once-seen.web";
import { nextFrame } from "./next-frame";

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

const MOST_FRAMES = 100;

/** Begins a page that has come at its first heading, unless what led there has the focus still, like a tab in the bar. */
export async function readPage(): Promise<void> {
  for (let frame = 0; frame < MOST_FRAMES; frame++) {
    await nextFrame();
    if (document.activeElement !== document.body) return;
    const first = document.querySelector("[role=heading]:not([inert] *)");
    if (first) return readFrom(first);
  }
}
