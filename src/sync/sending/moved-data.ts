import { getLocalDataOwner } from "@/data/device/data-owner";
import { isGenuineNetworkError } from "@/data/device/failure-kinds";
import { isLocalStorageMode, LOCAL_MODE } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { followStorageMode, readServerUser } from "@/data/device/user-storage-mode";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { refresh } from "../cache/refresh";
import { connectedCache } from "../queue/shown-entries";

/** The query keys of all data that are on the device or on the server, depending on the storage mode. */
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
 * Whether the client's data have left the server: another device may have moved them to itself. Then this device keeps
 * its own entries from now on. Checked before anything is sent: the other device's next move would overwrite it, and no
 * device would have it. Without a response it returns false, or rejects if `hasToKnow`.
 */
export async function haveDataLeftServer({ hasToKnow = false } = {}): Promise<boolean> {
  const cache = connectedCache();
  const known = unwrap(cache?.getQueryData<Reply<CurrentUser>>(queryKeys.me));
  const owner = getLocalDataOwner();
  if (!cache || !owner || known?.id !== owner || !known.storageChoiceAvailable) return false;
  if (isLocalStorageMode() || readStorageMove()) return false;
  const reply = await readServerUser(() => users.me({ owner })).catch((error) => {
    if (hasToKnow && isGenuineNetworkError(error)) throw error;
    return null;
  });
  const user = unwrap(reply);
  if (user?.dataStorageMode !== LOCAL_MODE || !(await followStorageMode(user))) return false;
  cache.setQueryData(queryKeys.me, reply);
  void refresh(cache, CLIENT_DATA);
  return true;
}
