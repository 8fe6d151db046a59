import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { users } from "../server/endpoints/users";
import { isKeeper } from "./data-origin";
import { getLocalDataOwner } from "./data-owner";
import type { ExportScope } from "./export-file";
import type { OwnedJob } from "./owned-job";
import { type DataStorageMode, isLocalStorageMode, SERVER_MODE } from "./storage-mode";
import { followedMode, forgetFollowedMode, heardUser } from "./user-storage-mode";

// How far a move of a client's data has got. The app may be closed and the connection break at any step, so nothing is
// deleted before it has demonstrably arrived. The ways themselves are in `move-to-server.ts` and `move-to-phone.ts`.

export interface StorageMove {
  to: DataStorageMode;
  scope?: ExportScope | null;
  /** Another phone had moved the account to the server before. */
  isOwed?: boolean;
  /** What moves to the device is stored here already. Asked again, the server would give all of it once more. */
  isReceived?: boolean;
  /** The server has given nothing, though it may hold something. */
  isEmpty?: boolean;
}

const NOTE = "korvane.storageMove.";

/** The move that the signed-in account has begun and not ended; while there is one, nobody else sets the mode. */
export function readStorageMove(owner = getLocalDataOwner()): StorageMove | null {
  try {
    return owner ? JSON.parse(readDeviceItem(NOTE + owner) ?? "null") : null;
  } catch {
    return null;
  }
}

/** Whoever reads what a move is about to bring. */
const awaiting: (() => void)[] = [];

/** Settles when a move has got further. */
export const nextStepOfMove = (): Promise<void> => new Promise((goOn) => awaiting.push(goOn));

export function noteMove(owner: string, move: StorageMove | null): void {
  writeDeviceItem(NOTE + owner, move && JSON.stringify(move));
  forgetFollowedMode();
  for (const goOn of awaiting.splice(0)) goOn();
}

/** Whether a client's data live on this phone, as far as it knows itself. */
export const isKeptHere = ({ id, role }: CurrentUser): boolean =>
  role === "client" && id === getLocalDataOwner() && isLocalStorageMode() && isKeeper(id);

/** Whether this phone keeps the records of an account that another phone has moved to the server. */
export function isMoveOwed(user: CurrentUser): boolean {
  if (!isKeptHere(user)) return false;
  const move = readStorageMove();
  if (move) return move.isOwed === true;
  const now = heardUser.get();
  if (now?.id !== user.id || now?.dataStorageMode !== SERVER_MODE) return false;
  // A new phone that waited for the data never got any, and has nothing to ask about.
  const here = followedMode.get();
  return !here || here.owner !== user.id || here.keepsRecords;
}

/** Where the server says that the data live. Without a connection it fails. */
export async function modeOnServer({ options, check }: OwnedJob): Promise<CurrentUser["dataStorageMode"]> {
  const me = unwrap(await users.me(options));
  check();
  return me?.dataStorageMode;
}

/** Whether a move that was to be resumed has ended while its turn was awaited. */
export const hasEnded = (begun: StorageMove | null, to: DataStorageMode): boolean =>
  begun?.to === to && readStorageMove() === null;
