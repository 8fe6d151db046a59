import type { CurrentUser } from "@/domain/records";
import { getLocalDataOwner } from "./data-owner";
import { rememberStorageMode, SERVER_MODE } from "./storage-mode";

/**
 * Follows what the server says about where the signed-in user's data live; answers whether that changed. Only clients
 * can keep them on the device. For anyone but the owner of this device's data it does nothing.
 */
export function followStorageMode(user: CurrentUser | null | undefined): boolean {
  if (!user?.id || String(user.id) !== getLocalDataOwner()) return false;
  return rememberStorageMode(user.role === "client" ? user.dataStorageMode : SERVER_MODE);
}
