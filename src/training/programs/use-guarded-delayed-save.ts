import { createContext, useContext, useEffect } from "react";
import { useDelayedSave } from "@/hooks/delayed-save";
import { useIsOnline } from "@/hooks/online-status";
import { useUnsaved } from "@/ui/leaving/leave-guard";

/** Counts the fields below that have unsaved text and no connection: it would be lost if they unmounted. */
export const UnsavedFieldsContext = createContext<((count: (before: number) => number) => void) | null>(null);

/**
 * `useDelayedSave` for a field of a sheet. If its text can't be stored for lack of a connection, leaving asks first,
 * and discarded text isn't sent any more.
 */
export function useGuardedDelayedSave(...field: Parameters<typeof useDelayedSave>) {
  const { unstored, storeNow, ...saving } = useDelayedSave(...field);
  const isOnline = useIsOnline();
  const isHeld = unstored === "unanswered" || (unstored !== null && !isOnline);
  useUnsaved(isHeld, false, { storeNow, drop: saving.drop });
  const countHeld = useContext(UnsavedFieldsContext);
  useEffect(() => {
    if (!isHeld) return;
    countHeld?.((before) => before + 1);
    return () => countHeld?.((before) => before - 1);
  }, [isHeld, countHeld]);
  return saving;
}
