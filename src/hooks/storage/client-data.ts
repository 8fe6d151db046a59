import { getLocalDataOwner } from "@/data/device/data-owner";
import { isGenuineNetworkError } from "@/data/device/failure-kinds";
import { isLocalStorageMode, LOCAL_MODE } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { followStorageMode, hearUser } from "@/data/device/user-storage-mode";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { refresh } from "../core/refresh";
import { shownOn } from "../core/shown-entries";

/** All that is read from the device or from the server, depending on where the data live. */
export const CLIENT_DATA = [
  ["daily-logs"],
  ["body"],
  ["pending-photos"],
  ["workout-logs"],
  ["nutrition"],
  ["programs"],
  ["routines"],
  ["clients", "progress"],
  ["platform", "musculature"],
  ["integrations", "health"],
  ["dashboard"],
] as const;

/**
 * Another device of a client who may choose the place can have taken the data over. What went to the server then would be
 * replaced by its next move, and no device would have it. So this is asked before anything is sent; true if they have
 * moved, and this device keeps its own entries from now on. Without an answer all goes on as before, unless somebody has to
 * know.
 */
export async function haveDataLeftServer({ hasToKnow = false } = {}): Promise<boolean> {
  const cache = shownOn();
  const known = unwrap(cache?.getQueryData<Reply<CurrentUser>>(queryKeys.me));
  const owner = getLocalDataOwner();
  if (!cache || !owner || known?.id !== owner || !known.storageChoiceAvailable) return false;
  if (isLocalStorageMode() || readStorageMove()) return false;
  const reply = await hearUser(() => users.me({ owner })).catch((error) => {
    if (hasToKnow && isGenuineNetworkError(error)) throw error;
    return null;
  });
  const user = unwrap(reply);
  if (user?.dataStorageMode !== LOCAL_MODE || !(await followStorageMode(user))) return false;
  cache.setQueryData(queryKeys.me, reply);
  void refresh(cache, CLIENT_DATA);
  return true;
}
