import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { createValueStore, type ValueStore } from "@/platform/value-store";
import { becomeDataHolder, isDataHolder, noteDataHolder, noteOrigin, readOrigin } from "./data-origin";
import { getLocalDataOwner } from "./data-owner";
import { listPendingProgressPhotos } from "./pending-photos";
import { forgetProgramDeletions, listProgramDeletions } from "./programs/mirror";
import { listEntries, MIGRATABLE_COLLECTIONS } from "./records";
import { isLocalStorageMode, LOCAL_MODE, rememberStorageMode, SERVER_MODE } from "./storage-mode";

// The user record as fetched since the last move ended. A persisted one, or one requested before, may be older than the
// move.
const heard = createValueStore<CurrentUser | null>(null);
let movesEnded = 0;

/** Fetches the signed-in user, and keeps the record in `serverUser` unless a move has ended meanwhile. */
export async function readServerUser(read: () => Promise<Reply<CurrentUser>>): Promise<Reply<CurrentUser>> {
  const before = movesEnded;
  const reply = await read();
  if (before === movesEnded) heard.set(unwrap(reply));
  return reply;
}

/** Invalidates the fetched user record after a move. */
export function forgetServerUser(): void {
  movesEnded += 1;
  heard.set(null);
}

/** The user record as fetched in this run and since the last move; null until then. */
export const serverUser: Pick<ValueStore<CurrentUser | null>, "get" | "useValue"> = heard;

const followed = createValueStore<{ owner: string; keepsRecords: boolean } | null>(null);

/** What the last `followStorageMode` found on this phone; null before, and after each step of a move. */
export const followedMode: Pick<typeof followed, "get" | "useValue"> = followed;
export const forgetFollowedMode = (): void => followed.set(null);

/** Whether this phone still has the records or photos that it was given to keep. */
async function keepsRecords(owner: string): Promise<boolean> {
  if (!isDataHolder(owner)) return false;
  for (const name of MIGRATABLE_COLLECTIONS) if ((await listEntries(name)).length > 0) return true;
  return (await listPendingProgressPhotos()).some(({ localOnly }) => localOnly);
}

/**
 * Applies the storage mode that the server gives for the signed-in user; returns whether it changed. Only clients can
 * keep their data on the device. Does nothing for anyone but the owner of this device's data.
 *
 * If another phone has moved the account to the server, this one keeps its mode as long as it has records: a coach may
 * read what goes to the server, so the owner is asked first.
 */
export async function followStorageMode(user: CurrentUser | null | undefined): Promise<boolean> {
  if (!user?.id || String(user.id) !== getLocalDataOwner()) return false;
  if (user.role !== "client") return rememberStorageMode(SERVER_MODE);
  const { id, dataStorageMode } = user;
  // A full disk may prevent this; a later start does it then.
  await noteWhereDataAre(id, dataStorageMode).catch(() => undefined);
  const stays = dataStorageMode === SERVER_MODE && (await keepsRecords(id));
  if (dataStorageMode === SERVER_MODE && !stays && isDataHolder(id)) {
    // Another phone may be using the programs there, so those deleted only here stay.
    forgetProgramDeletions(listProgramDeletions().map((one) => one.id));
    noteDataHolder(id, false);
  }
  const hasChanged = rememberStorageMode(stays ? LOCAL_MODE : dataStorageMode);
  // Updates `knownOrigin`, for the screens that show it.
  if (isLocalStorageMode()) await readOrigin(id);
  followed.set({ owner: id, keepsRecords: stays });
  return hasChanged;
}

async function noteWhereDataAre(id: string, mode: CurrentUser["dataStorageMode"]): Promise<void> {
  if (mode === LOCAL_MODE) return becomeDataHolder(id);
  const now = heard.get();
  const isOnServer = mode === SERVER_MODE && now?.id === id && now.dataStorageMode === SERVER_MODE;
  // Even if this phone has moved the data there: another one may continue with them. And even if the client first chose
  // this phone: after a change to the server, the data begin there.
  if (isOnServer) await noteOrigin(id, "elsewhere");
}
