const MOST_FRAMES = 30;

/**
 * Focuses an element as soon as the browser allows it: one that slides in is hidden at first. If the user has moved the
 * focus elsewhere meanwhile, it stays there. But a heading that has it only for the screen reader gives way to a field.
 */
export function focusOnceSeen(element: unknown): void {
  if (!(element instanceof HTMLElement)) return;
  const before = document.activeElement;
  const isField = element.matches("input, textarea, select");
  let frames = 0;
  const focus = () => {
    const { activeElement, body } = document;
    const isElsewhere = activeElement !== before && activeElement !== body;
    const givesWay = isField && (activeElement as HTMLElement | null)?.tabIndex === -1;
    if (isElsewhere && !givesWay) return;
    element.focus({ preventScroll: true });
    frames++;
    if (document.activeElement !== element && frames < MOST_FRAMES) requestAnimationFrame(focus);
  };
  focus();
}
