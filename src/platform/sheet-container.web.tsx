import type { PropsWithChildren, UIEvent } from "react";

/**
 * The browser scrolls everything that it can to show a field that gets the focus, also the layer that a sheet is
 * still rising in. The sheet's head would then stay out of view.
 */
function keepInPlace({ target }: UIEvent) {
  // Setting it always would stop a strip of tabs that is gliding sideways.
  if (!(target instanceof HTMLElement) || target.scrollTop === 0) return;
  if (getComputedStyle(target).overflowY === "hidden") target.scrollTop = 0;
}

/** Holds a sheet and the layer that it moves in. */
export function SheetContainer({ children }: PropsWithChildren) {
  return (
    <div style={{ display: "contents" }} onScrollCapture={keepInPlace}>
      {children}
    </div>
  );
}
