import { type DataStorageMode, LOCAL_MODE, SERVER_MODE } from "@/data/device/storage-mode";
import { isMoveOwed } from "@/data/device/storage-move";
import type { CurrentUser } from "@/domain/records";
import { useCurrentUser } from "../me";
import { useAfterDataJobs, useStorageMove } from "./data-jobs";

/** Whether this phone keeps records of an account that is on the server, and nobody has been asked about them yet. */
export const useIsMoveOwed = (user: CurrentUser | null): boolean =>
  useAfterDataJobs(() => user !== null && isMoveOwed(user));

export interface StorageModeView {
  mode: DataStorageMode;
  isLocal: boolean;
  storageChoiceAvailable: boolean;
  hasCoach: boolean;
}

/**
 * Where the signed-in client's data live, as screens show it. What this phone still keeps it shows, and not before it has
 * arrived here.
 */
export function useDataStorageMode(): StorageModeView {
  const me = useCurrentUser();
  const isOwed = useIsMoveOwed(me);
  const move = useStorageMove();
  const isOnItsWay = move?.to === LOCAL_MODE && !move.isReceived;
  const isLocal = !isOnItsWay && (me?.dataStorageMode === LOCAL_MODE || isOwed);
  return {
    mode: isLocal ? LOCAL_MODE : SERVER_MODE,
    isLocal,
    storageChoiceAvailable: Boolean(me?.storageChoiceAvailable),
    hasCoach: Boolean(me?.hasCoach),
  };
}
