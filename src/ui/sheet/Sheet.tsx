import { useContext, useState } from "react";
import { PageShownContext } from "../page-shown";
import { RisingSheet, type RisingSheetProps } from "./RisingSheet";
import { ScreenSheet } from "./ScreenSheet";

export interface SheetProps extends RisingSheetProps {
  /** Takes the whole screen. Height, scrolling and content classes have no effect then. */
  screen?: boolean;
}

/**
 * Shows content over a screen. Its content is drawn apart from the component that opens it, so no context of
 * the screen arrives there: hand values in. `onClose` tells only what the user closed.
 */
export function Sheet({ screen = false, open: isWanted, onClose, locked, children, ...rest }: SheetProps) {
  const open = useContext(PageShownContext) && isWanted;
  // Screens hold many sheets that are never opened: until then they cost nothing.
  const [wasOpened, setWasOpened] = useState(open);
  if (open && !wasOpened) setWasOpened(true);
  if (!wasOpened) return null;
  return screen ? (
    <ScreenSheet open={open} onClose={onClose} locked={locked}>
      {children}
    </ScreenSheet>
  ) : (
    <RisingSheet open={open} onClose={onClose} locked={locked} {...rest}>
      {children}
    </RisingSheet>
  );
}
