/** Keeps a drag from pressing what it began on: the browser ends every drag with a click. */
export function ignorePressOfDrag(): void {
  const drag = new AbortController();
  const { signal } = drag;
  // The click follows at once, if there is one.
  const end = () => setTimeout(() => drag.abort());
  const swallow = (click: Event) => {
    click.stopPropagation();
    click.preventDefault();
  };
  window.addEventListener("click", swallow, { capture: true, signal });
  window.addEventListener("pointerup", end, { capture: true, signal });
  window.addEventListener("pointercancel", end, { capture: true, signal });
}
