import { translateOutsideReact } from "@/i18n/locale";
import { randomId } from "@/platform/random";
import { isDatabasePersistent } from "@/platform/storage/database";
import { serially } from "../serially";
import { getLocalDataOwner, requireLocalDataOwner, writeLocalDataOwner } from "./data-owner";
import { ignoreFullDisk } from "./full-disk";
import {
  deleteRow,
  deleteRows,
  deleteThese,
  readRow,
  readRows,
  writeRow,
  writeRows,
} from "./local-data-table";
import { PlainError } from "./plain-error";
import { isLocalStorageMode } from "./storage-mode";

// Records stored on this device, separately for each account. In device-only mode they are the only current copy of a
// client's data.

/** The collections whose records move to the server when a client leaves the device-only mode. */
export const MIGRATABLE_COLLECTIONS = ["dailyLog", "workoutLog", "measurement"] as const;

/** All collections of records that the device keeps for each account. */
export const COLLECTIONS = [...MIGRATABLE_COLLECTIONS, "program", "routine", "health"] as const;
export type Collection = (typeof COLLECTIONS)[number];

const AUTHORED: readonly Collection[] = ["program", "routine"];

export interface DeviceRecord {
  id?: string;
  createdById?: string;
  ownerId?: string;
  clientId?: string;
  userId?: string;
  logDate?: string;
  local?: boolean;
  [field: string]: unknown;
}

const scoped = (owner: string, collection: Collection) => `${owner}/${collection}`;

/** A new id for a record that is made on the device, for example "local-mealLog-<uuid>". */
export const newLocalId = (kind: string): string => `local-${kind}-${randomId()}`;

export async function getRecord<Item = DeviceRecord>(
  collection: Collection,
  key: string | null | undefined,
): Promise<Item | null> {
  const owner = getLocalDataOwner();
  return owner ? ((await readRow(scoped(owner, collection), key)) as Item | null) : null;
}

/** A mutex for jobs that read records and write them back changed, such as a day's total. */
export const changeRecords = <Result>(job: () => Promise<Result>): Promise<Result> =>
  serially("written here", job);

/** Throws where the database is in memory: a reload would delete the only copy of a client's data. */
export async function requireFiles(): Promise<void> {
  if (!(await isDatabasePersistent())) throw new PlainError(translateOutsideReact("app.device.noFiles"));
}

/** Writes a record for the signed-in account; without one it fails. */
export async function putRecord<Item>(collection: Collection, key: string, record: Item): Promise<Item> {
  await putRecords(collection, [[key, record]]);
  return record;
}

/** The same for many, by their keys. Not atomic: a failure may leave some of them written. */
export async function putRecords(
  collection: Collection,
  entries: readonly [string, unknown][],
): Promise<void> {
  const scope = scoped(requireLocalDataOwner(), collection);
  if (entries.length > 0 && isLocalStorageMode()) await requireFiles();
  await writeRows(scope, entries);
}

export async function removeRecords(collection: Collection, keys: readonly string[]): Promise<void> {
  const owner = getLocalDataOwner();
  if (owner) await deleteThese(scoped(owner, collection), keys);
}

export async function removeRecord(collection: Collection, key: string): Promise<void> {
  const owner = getLocalDataOwner();
  if (owner) await deleteRow(scoped(owner, collection), key);
}

// Without records, a device may be new, or its owner has deleted them all: a mark tells how the records came here. It is
// stored in the same database, so that it is lost with them.
const marksOf = (owner: string) => `${owner}/origin`;

/** For `data-origin.ts`, which knows what it means; null where nothing is noted. */
export const readOriginMark = (owner: string): Promise<unknown> => readRow(marksOf(owner), "mark");

export const writeOriginMark = (owner: string, mark: string): Promise<void> =>
  writeRow(marksOf(owner), "mark", mark);

export async function listEntries<Item = DeviceRecord>(collection: Collection): Promise<[string, Item][]> {
  const owner = getLocalDataOwner();
  return owner ? readRows<Item>(scoped(owner, collection)) : [];
}

export async function listRecords<Item = DeviceRecord>(collection: Collection): Promise<Item[]> {
  return (await listEntries<Item>(collection)).map(([, record]) => record);
}

export async function clearCollection(collection: Collection): Promise<void> {
  const owner = getLocalDataOwner();
  if (owner) await deleteRows(scoped(owner, collection));
}

export async function clearCollectionsOf(
  owner: string,
  collections: readonly Collection[] = COLLECTIONS,
): Promise<void> {
  if (owner) await Promise.all(collections.map((collection) => deleteRows(scoped(owner, collection))));
}

export async function clearAllCollections(): Promise<void> {
  const owner = getLocalDataOwner();
  await Promise.all([...COLLECTIONS.map(clearCollection), owner && deleteRows(marksOf(owner))]);
}

/** Sets the account whose records the device gives access to; returns whether it changed. */
export async function setLocalDataOwner(userId: string | null | undefined): Promise<boolean> {
  const owner = userId ? String(userId) : null;
  const previous = getLocalDataOwner();
  writeLocalDataOwner(owner);
  if (owner) await claimRecordsSavedWithoutOwner(owner).catch(ignoreFullDisk);
  return previous !== owner;
}

/** Older versions saved records without an owner. They go to the account named in them, or to the first that signs in. */
async function claimRecordsSavedWithoutOwner(owner: string): Promise<void> {
  for (const collection of COLLECTIONS) {
    for (const [key, record] of await readRows<DeviceRecord>(collection)) {
      if (!belongsTo(record, owner)) continue;
      await writeRow(scoped(owner, collection), key, withAuthor(collection, record, owner));
      await deleteRow(collection, key);
    }
  }
  for (const collection of AUTHORED) {
    for (const [key, record] of await readRows<DeviceRecord>(scoped(owner, collection)))
      if (!record.createdById)
        await writeRow(scoped(owner, collection), key, withAuthor(collection, record, owner));
  }
}

const withAuthor = (collection: Collection, record: DeviceRecord, owner: string): DeviceRecord =>
  AUTHORED.includes(collection) && !record.createdById ? { ...record, createdById: owner } : record;

/** Whether a record belongs to the account, or has no owner. */
export function belongsTo(record: DeviceRecord, owner: string): boolean {
  const named = [record.createdById, record.ownerId, record.clientId, record.userId].filter(Boolean);
  return named.length === 0 || named.some((id) => String(id) === owner);
}
