import { useBackKey } from "../back-key";
import { useSheetContext } from "./SheetContext";

/** The back key calls `goBack`, if there is one, instead of closing the sheet. */
export function useBackStep(goBack: (() => void) | undefined): void {
  const { canGoBack = false } = useSheetContext();
  // Also listens while there is no step back: the listener of a search that opens within the step has to be newer.
  useBackKey(canGoBack, () => {
    goBack?.();
    return goBack !== undefined;
  });
}
