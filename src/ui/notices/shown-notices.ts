import { useLayoutEffect } from "react";
import { createValueStore } from "@/platform/value-store";

const count = createValueStore(0);

/** Counts a notice for as long as it is mounted. */
export const useCountsAsShown = (): void =>
  useLayoutEffect(() => {
    count.set(count.get() + 1);
    return () => count.set(count.get() - 1);
  }, []);

/** Whether a notice covers the top of the screen. */
export const useIsNoticeShown = (): boolean => count.useValue() > 0;
