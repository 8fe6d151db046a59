import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { createValueStore, type ValueStore } from "@/platform/value-store";
import { getLocalDataOwner } from "./data-owner";
import { listPendingProgressPhotos } from "./pending-photos";
import { forgetDeletions, listEntries, MIGRATABLE_COLLECTIONS } from "./records";
import { LOCAL_MODE, rememberStorageMode, SERVER_MODE } from "./storage-mode";

const KEEPER = "korvane.keepsDataOf.";

/** Notes whether an account's data live on this phone, whatever other phones of theirs do with the account. */
export const noteKeeper = (owner: string, keeps: boolean): void =>
  void writeDeviceItem(KEEPER + owner, keeps ? "1" : null);

export const isKeeper = (owner: string | null | undefined): boolean =>
  Boolean(owner) && readDeviceItem(KEEPER + owner) !== null;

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
  const { dataStorageMode } = user;
  if (dataStorageMode === LOCAL_MODE) noteKeeper(user.id, true);
  const stays = dataStorageMode === SERVER_MODE && (await keepsRecords(user.id));
  // The data are on the server, whichever phone has moved them there, so the marks of what was deleted here say nothing
  // any more. A full phone can't remove them now, and does so at a later start.
  if (dataStorageMode === SERVER_MODE && !stays) await forgetDeletions(user.id).catch(() => undefined);
  return rememberStorageMode(stays ? LOCAL_MODE : dataStorageMode);
}
