import { useState } from "react";
import { isLostConnection } from "@/data/device/failure-kinds";
import { useDelayedSave } from "@/hooks/delayed-save";
import { useOnlineStatus } from "@/hooks/online-status";
import { useUnsaved } from "@/ui/leaving/ways-out";

type Save = () => unknown;

/**
 * `useDelayedSave` for a field of a sheet: whoever leaves with what can't be stored without a connection is asked first,
 * and what they discard isn't sent any more.
 */
export function useTypedSave(pauseMs: number | null, name?: string, isRemoved?: () => boolean) {
  const saving = useDelayedSave(pauseMs, name, isRemoved);
  const [unstored, setUnstored] = useState<{ save: Save; isLost: boolean } | null>(null);
  // What is saved after a pause tells by itself whether it can be.
  const isInVain = !useOnlineStatus() && pauseMs === null;
  const drop = () => {
    saving.drop();
    setUnstored(null);
  };
  useUnsaved(unstored !== null && (unstored.isLost || isInVain), false, drop);

  const saveLater = (save: Save) => {
    const become = (next: typeof unstored) => setUnstored((now) => (now?.save === save ? next : now));
    setUnstored((before) => ({ save, isLost: before?.isLost ?? false }));
    saving.saveLater(async () => {
      try {
        const answer = await save();
        become(null);
        return answer;
      } catch (error) {
        become({ save, isLost: isLostConnection(error) });
        throw error;
      }
    });
  };
  return { ...saving, saveLater, drop };
}
