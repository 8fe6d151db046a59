import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { createValueStore, type ValueStore } from "@/platform/value-store";
import { beKeeper, isKeeper, noteKeeper, noteOrigin, readOrigin } from "./data-origin";
import { getLocalDataOwner } from "./data-owner";
import { listPendingProgressPhotos } from "./pending-photos";
import { forgetProgramDeletions, listProgramDeletions } from "./programs/mirror";
import { listEntries, MIGRATABLE_COLLECTIONS } from "./records";
import { isLocalStorageMode, LOCAL_MODE, rememberStorageMode, SERVER_MODE } from "./storage-mode";

// A user record that was saved, or asked for before the last move ended, may be older than that move.
const heard = createValueStore<CurrentUser | null>(null);
let movesEnded = 0;

/** Reads the signed-in user and notes what the server says of where their data live. */
export async function hearUser(read: () => Promise<Reply<CurrentUser>>): Promise<Reply<CurrentUser>> {
  const before = movesEnded;
  const reply = await read();
  if (before === movesEnded) heard.set(unwrap(reply));
  return reply;
}

/** A move has ended: what was heard before says nothing any more. */
export function forgetHeardUser(): void {
  movesEnded += 1;
  heard.set(null);
}

/** The user as the server has described them in this run and since the last move; null until then. */
export const heardUser: Pick<ValueStore<CurrentUser | null>, "get" | "useValue"> = heard;

const followed = createValueStore<{ owner: string; keepsRecords: boolean } | null>(null);

/** What the phone has found here when it last followed the server; null until it has, and once a move goes on. */
export const followedMode: Pick<typeof followed, "get" | "useValue"> = followed;
export const forgetFollowedMode = (): void => followed.set(null);

/** Whether this phone still holds what it was given to keep. */
async function keepsRecords(owner: string): Promise<boolean> {
  if (!isKeeper(owner)) return false;
  for (const name of MIGRATABLE_COLLECTIONS) if ((await listEntries(name)).length > 0) return true;
  return (await listPendingProgressPhotos()).some(({ localOnly }) => localOnly);
}

/**
 * Follows what the server says about where the signed-in user's data live; answers whether that changed. Only clients
 * can keep them on the device. For anyone but the owner of this device's data it does nothing.
 *
 * When another phone has moved the account to the server, this one keeps its mode with its records: a coach may read
 * what goes there, so their owner is asked first.
 */
export async function followStorageMode(user: CurrentUser | null | undefined): Promise<boolean> {
  if (!user?.id || String(user.id) !== getLocalDataOwner()) return false;
  if (user.role !== "client") return rememberStorageMode(SERVER_MODE);
  const { id, dataStorageMode } = user;
  // A full phone can't note it now, and does so at a later start.
  await noteWhereDataAre(id, dataStorageMode).catch(() => undefined);
  const stays = dataStorageMode === SERVER_MODE && (await keepsRecords(id));
  if (dataStorageMode === SERVER_MODE && !stays && isKeeper(id)) {
    // Another phone goes on with the programs there, so those that were deleted on this one alone stay.
    forgetProgramDeletions(listProgramDeletions().map((one) => one.id));
    noteKeeper(id, false);
  }
  const hasChanged = rememberStorageMode(stays ? LOCAL_MODE : dataStorageMode);
  // For the screens that say where the data are.
  if (isLocalStorageMode()) await readOrigin(id);
  followed.set({ owner: id, keepsRecords: stays });
  return hasChanged;
}

async function noteWhereDataAre(id: string, mode: CurrentUser["dataStorageMode"]): Promise<void> {
  if (mode === LOCAL_MODE) return beKeeper(id);
  const now = heard.get();
  const isOnServer = mode === SERVER_MODE && now?.id === id && now.dataStorageMode === SERVER_MODE;
  // Whichever phone has moved them there: newer ones may go on from there to another. Nor did they begin here, where
  // somebody had first chosen this phone and then the server.
  if (isOnServer) await noteOrigin(id, "elsewhere");
}
