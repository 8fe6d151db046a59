import { createContext, useContext, useEffect } from "react";
import { useDelayedSave } from "@/hooks/delayed-save";
import { useIsOnline } from "@/hooks/online-status";
import { useUnsaved } from "@/ui/leaving/ways-out";

/** Counts the fields below it that have something to store and no connection for it: what they hold would go with them. */
export const HeldBelow = createContext<((count: (before: number) => number) => void) | null>(null);

/**
 * `useDelayedSave` for a field of a sheet: whoever leaves with what can't be stored without a connection is asked first,
 * and what they discard isn't sent any more.
 */
export function useTypedSave(...field: Parameters<typeof useDelayedSave>) {
  const { unstored, storeNow, ...saving } = useDelayedSave(...field);
  const isOnline = useIsOnline();
  const isHeld = unstored === "unanswered" || (unstored !== null && !isOnline);
  useUnsaved(isHeld, false, { storeNow, drop: saving.drop });
  const countHeld = useContext(HeldBelow);
  useEffect(() => {
    if (!isHeld) return;
    countHeld?.((before) => before + 1);
    return () => countHeld?.((before) => before - 1);
  }, [isHeld, countHeld]);
  return saving;
}
