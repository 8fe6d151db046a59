import type { PropsWithChildren, UIEvent } from "react";

/**
 * To show a focused field, browsers scroll every element around it, even the layer in which a sheet is still rising.
 * The sheet's header would then stay out of view.
 */
function keepInPlace({ target }: UIEvent) {
  // Only if needed: setting it would stop a horizontal scroll in progress.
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
