const MOST_FRAMES = 30;

/**
 * What slides in is hidden at first, and a browser gives it no focus. Whoever goes elsewhere meanwhile stays there; a
 * heading that is only read from gives way to a field.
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
