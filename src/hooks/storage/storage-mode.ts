import { knownOrigin } from "@/data/device/data-origin";
import { type DataStorageMode, LOCAL_MODE, SERVER_MODE } from "@/data/device/storage-mode";
import { isMoveRequired, keepsDataOnPhone } from "@/data/device/storage-move";
import { followedMode, serverUser } from "@/data/device/user-storage-mode";
import type { CurrentUser } from "@/domain/records";
import { useCurrentUser } from "../me";
import { useAfterDataJobs, useRunningDataJob, useStorageMove } from "./data-jobs";

/** Reads what this phone knows of the storage mode, again whenever a job or the server has changed it. */
function useKnownHere(read: () => boolean): boolean {
  followedMode.useValue();
  return useAfterDataJobs(read);
}

/** Whether this phone still has records of an account in server mode. Then the app first asks the user to move them. */
export function useIsMoveRequired(user: CurrentUser | null): boolean {
  serverUser.useValue();
  return useKnownHere(() => user !== null && isMoveRequired(user));
}

export interface StorageModeView {
  mode: DataStorageMode;
  isLocal: boolean;
  storageChoiceAvailable: boolean;
  hasCoach: boolean;
}

/**
 * The signed-in client's storage mode as screens show it: the server's, with two exceptions. It is local while this
 * phone still has the data, and it isn't local yet while a move is bringing them here.
 */
export function useDataStorageMode(): StorageModeView {
  const me = useCurrentUser();
  const isHere = useKnownHere(() => me !== null && keepsDataOnPhone(me));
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

/** Whether the signed-in client's data are on another device. */
export function useIsDataElsewhere(): boolean {
  const me = useCurrentUser();
  const { isLocal } = useDataStorageMode();
  const known = knownOrigin.useValue();
  const isMoving = [useStorageMove() !== null, useRunningDataJob() === "move"].includes(true);
  return isLocal && !isMoving && known?.origin === "elsewhere" && known.owner === me?.id;
}
