import { useBackKey } from "../back-key";
import { useSheetContext } from "./SheetContext";

/** While `active`, the back key takes a step back within the open sheet instead of closing it. */
export function useBackStep(active: boolean, goBack: () => void): void {
  const { isOpen = false } = useSheetContext();
  useBackKey(active && isOpen, () => {
    goBack();
    return true;
  });
}
