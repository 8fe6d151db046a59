import { knownOrigin } from "@/data/device/data-origin";
import { type DataStorageMode, LOCAL_MODE, SERVER_MODE } from "@/data/device/storage-mode";
import { isKeptHere, isMoveOwed } from "@/data/device/storage-move";
import { followedMode, heardUser } from "@/data/device/user-storage-mode";
import type { CurrentUser } from "@/domain/records";
import { useCurrentUser } from "../me";
import { useAfterDataJobs, useRunningDataJob, useStorageMove } from "./data-jobs";

/** What this phone knows of where the data are, read again when a job or the server has changed it. */
function useKnownHere(read: () => boolean): boolean {
  followedMode.useValue();
  return useAfterDataJobs(read);
}

/** Whether this phone keeps records of an account that is on the server, and nobody has been asked about them yet. */
export function useIsMoveOwed(user: CurrentUser | null): boolean {
  heardUser.useValue();
  return useKnownHere(() => user !== null && isMoveOwed(user));
}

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
  const isHere = useKnownHere(() => me !== null && isKeptHere(me));
  const move = useStorageMove();
  const isOnItsWay = move?.to === LOCAL_MODE && !move.isReceived;
  const isLocal = !isOnItsWay && (me?.dataStorageMode === LOCAL_MODE || isHere);
  return {
    mode: isLocal ? LOCAL_MODE : SERVER_MODE,
    isLocal,
    storageChoiceAvailable: Boolean(me?.storageChoiceAvailable),
    hasCoach: Boolean(me?.hasCoach),
  };
}

/** Whether the signed-in client's data are on a device, and it isn't this one. */
export function useIsDataElsewhere(): boolean {
  const me = useCurrentUser();
  const { isLocal } = useDataStorageMode();
  const known = knownOrigin.useValue();
  const isMoving = [useStorageMove() !== null, useRunningDataJob() === "move"].includes(true);
  return isLocal && !isMoving && known?.origin === "elsewhere" && known.owner === me?.id;
}
