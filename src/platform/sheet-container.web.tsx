import type { PropsWithChildren, UIEvent } from "react";

/**
 * The browser scrolls everything that it can to show a field that gets the focus, also the layer that a sheet is
 * still rising in. The sheet's head would then stay out of view.
 */
function keepInPlace({ target }: UIEvent) {
  if (target instanceof HTMLElement && getComputedStyle(target).overflowY === "hidden") target.scrollTop = 0;
}

/** Holds a sheet and the layer that it moves in. */
export function SheetContainer({ children }: PropsWithChildren) {
  return (
    <div style={{ display: "contents" }} onScrollCapture={keepInPlace}>
      {children}
    </div>
  );
}
