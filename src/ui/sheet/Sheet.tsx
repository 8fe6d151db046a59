import { useContext, useState } from "react";
import { PageShownContext } from "../page-shown";
import { RisingSheet, type RisingSheetProps } from "./RisingSheet";
import { ScreenSheet, type ScreenSheetProps } from "./ScreenSheet";

export type SheetProps =
  | (RisingSheetProps & { screen?: false })
  /** Full screen. There is nothing outside to tap on, so `onClose` is required. */
  | (ScreenSheetProps & { screen: true });

/**
 * Shows content over a screen. It is rendered in a portal, where the screen's contexts aren't available: pass their
 * values in. `onClose` is only called when the user closes it.
 */
export function Sheet(props: SheetProps) {
  const open = useContext(PageShownContext) && props.open;
  // Mounted at the first opening, because screens have many sheets that are never opened.
  const [wasOpened, setWasOpened] = useState(open);
  if (open && !wasOpened) setWasOpened(true);
  if (!wasOpened) return null;
  return props.screen ? <ScreenSheet {...props} open={open} /> : <RisingSheet {...props} open={open} />;
}
