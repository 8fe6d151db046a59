import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { users } from "../server/endpoints/users";
import { isDataHolder } from "./data-origin";
import { getLocalDataOwner } from "./data-owner";
import type { ExportScope } from "./export-file";
import type { OwnedJob } from "./owned-job";
import { type DataStorageMode, isLocalStorageMode, SERVER_MODE } from "./storage-mode";
import { followedMode, forgetFollowedMode, serverUser } from "./user-storage-mode";

// The progress of moving a client's data between server and phone. Any step can be interrupted, so nothing is deleted
// before its arrival is certain. The moves themselves are in `move-to-server.ts` and `move-to-phone.ts`.

export interface StorageMove {
  to: DataStorageMode;
  scope?: ExportScope | null;
  /** Another phone had moved the account to the server before. */
  isOwed?: boolean;
  /** The server's data are stored on this device already, so a retry doesn't request them again. */
  isReceived?: boolean;
  /** The response contained no data, though the server may have some. */
  isEmpty?: boolean;
}

const NOTE = "korvane.storageMove.";

/** The account's unfinished move. Until it ends, the storage mode follows the server only at a new sign-in. */
export function readStorageMove(owner = getLocalDataOwner()): StorageMove | null {
  try {
    return owner ? JSON.parse(readDeviceItem(NOTE + owner) ?? "null") : null;
  } catch {
    return null;
  }
}

/** Reads that wait for the data of a move. */
const awaiting: (() => void)[] = [];

/** Resolves at the next step of a move. */
export const nextStepOfMove = (): Promise<void> => new Promise((goOn) => awaiting.push(goOn));

export function noteMove(owner: string, move: StorageMove | null): void {
  writeDeviceItem(NOTE + owner, move && JSON.stringify(move));
  forgetFollowedMode();
  for (const goOn of awaiting.splice(0)) goOn();
}

/** Whether this phone stores the client's data, by its own flags and not the server's. */
export const keepsDataOnPhone = ({ id, role }: CurrentUser): boolean =>
  role === "client" && id === getLocalDataOwner() && isLocalStorageMode() && isDataHolder(id);

/** Whether this phone keeps the records of an account that another phone has moved to the server. */
export function isMoveRequired(user: CurrentUser): boolean {
  if (!keepsDataOnPhone(user)) return false;
  const move = readStorageMove();
  if (move) return move.isOwed === true;
  const now = serverUser.get();
  if (now?.id !== user.id || now?.dataStorageMode !== SERVER_MODE) return false;
  // A new phone that never received any data owes none.
  const here = followedMode.get();
  return !here || here.owner !== user.id || here.keepsRecords;
}

/** The storage mode in the server's user record. Rejects offline. */
export async function fetchStorageMode({
  options,
  check,
}: OwnedJob): Promise<CurrentUser["dataStorageMode"]> {
  const me = unwrap(await users.me(options));
  check();
  return me?.dataStorageMode;
}

/** Whether the move to be resumed has ended while this call waited for the mutex. */
export const hasEnded = (begun: StorageMove | null, to: DataStorageMode): boolean =>
  begun?.to === to && readStorageMove() === null;
