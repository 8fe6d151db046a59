import { useLayoutEffect } from "react";
import { createValueStore } from "@/platform/value-store";

const notices = createValueStore(0);

/** For a notice: it covers the top of the page for as long as it is mounted. */
export const useCoversPage = (): void =>
  useLayoutEffect(() => {
    notices.set(notices.get() + 1);
    return () => notices.set(notices.get() - 1);
  }, []);

/** Whether a notice covers the top of the page. */
export const useIsPageCovered = (): boolean => notices.useValue() > 0;
