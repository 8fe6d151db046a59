import { type DataStorageMode, LOCAL_MODE, SERVER_MODE } from "@/data/device/storage-mode";
import { isMoveOwed } from "@/data/device/storage-move";
import { useCurrentUser } from "./me";

export interface StorageModeView {
  mode: DataStorageMode;
  isLocal: boolean;
  storageChoiceAvailable: boolean;
  hasCoach: boolean;
}

/** Where the signed-in client's data live, as screens show it. What this phone still keeps it shows. */
export function useDataStorageMode(): StorageModeView {
  const me = useCurrentUser();
  const isLocal = me?.dataStorageMode === LOCAL_MODE || Boolean(me && isMoveOwed(me));
  return {
    mode: isLocal ? LOCAL_MODE : SERVER_MODE,
    isLocal,
    storageChoiceAvailable: Boolean(me?.storageChoiceAvailable),
    hasCoach: Boolean(me?.hasCoach),
  };
}
