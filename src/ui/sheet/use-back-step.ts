import { useBackKey } from "../back-key";
import { useSheetContext } from "./SheetContext";

/** The back key calls `goBack`, if there is one, instead of closing the sheet. */
export function useBackStep(goBack: (() => void) | undefined): void {
  const { isOpen = false, isLocked = false } = useSheetContext();
  // Also listens while there is no step back or the sheet is locked: the listener of a search that opens within the
  // step, or of a sheet above, has to stay newer.
  useBackKey(isOpen, () => {
    if (isLocked || !goBack) return false;
    goBack();
    return true;
  });
}
