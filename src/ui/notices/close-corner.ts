import { useEffect } from "react";
import { createValueStore } from "@/platform/value-store";

const pages = createValueStore(0);

/** Whether a page shows the button that leads back in the corner where sheets have theirs. */
export const useIsCloseCornerUsed = (): boolean => pages.useValue() > 0;

/** For a page that is left by such a button: notices leave its corner free. */
export function useCloseCorner(isUsed: boolean): void {
  useEffect(() => {
    if (!isUsed) return;
    pages.set(pages.get() + 1);
    return () => pages.set(pages.get() - 1);
  }, [isUsed]);
}
