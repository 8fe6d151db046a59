import { useContext, useState } from "react";
import { PageShownContext } from "../page-shown";
import { RisingSheet, type RisingSheetProps } from "./RisingSheet";
import { ScreenSheet, type ScreenSheetProps } from "./ScreenSheet";

export type SheetProps =
  | (RisingSheetProps & { screen?: false })
  /** Takes the whole screen. Nothing lies beside it, so it has to say how somebody leaves. */
  | (ScreenSheetProps & { screen: true });

/**
 * Shows content over a screen. Its content is drawn apart from the component that opens it, so no context of
 * the screen arrives there: hand values in. `onClose` tells only what the user closed.
 */
export function Sheet(props: SheetProps) {
  const open = useContext(PageShownContext) && props.open;
  // Screens hold many sheets that are never opened: until then they cost nothing.
  const [wasOpened, setWasOpened] = useState(open);
  if (open && !wasOpened) setWasOpened(true);
  if (!wasOpened) return null;
  return props.screen ? <ScreenSheet {...props} open={open} /> : <RisingSheet {...props} open={open} />;
}
