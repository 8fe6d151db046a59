import type { AllFields } from "@/domain/all-fields";
import { haveSameEntries } from "@/domain/entered";
import { readableRecord } from "@/domain/record-kinds";
import { isObject } from "@/domain/values";
import { translateOutsideReact } from "@/i18n/locale";
import { isoNow } from "@/platform/clock";
import type { LongText } from "@/platform/files/long-text";
import { shareTextFile } from "@/platform/files/share-file";
import { jobProgress } from "@/platform/job-progress";
import { API_ORIGIN } from "@/platform/server-origin";
import { noteOrigin, readOrigin } from "./data-origin";
import { changedAt, editTime } from "./edit-times";
import { convertToOwner } from "./foreign-backup";
import { isList, jsonPieces, type Listed, objectsIn, parsePieces } from "./json-pieces";
import { type OwnedJob, ownedJob } from "./owned-job";
import {
  clearPendingPhotoBlobs,
  getPendingPhotoBlob,
  getPendingPhotoUploadDataUrl,
  isPhotoKept,
  listPendingProgressPhotos,
  type PendingPhotoOptions,
  savePendingPhotoBlob,
} from "./pending-photos";
import { downloadAsDataUrl, isPictureGone } from "./photo-download";
import { PlainError } from "./plain-error";
import { listProgramDeletions, type ProgramDeletion } from "./programs/mirror";
import { asLocalEdit, restoreArrangement, withoutDeletionsOfUsed, withServerIds } from "./programs/restored";
import {
  belongsTo,
  COLLECTIONS,
  type Collection,
  changeRecords,
  clearAllCollections,
  type DeviceRecord,
  MIGRATABLE_COLLECTIONS,
} from "./records";

export const LOCAL_EXPORT_VERSION = 1;

export interface ExportedPhoto {
  angle?: string | null;
  createdAt?: string | null;
  measurementId?: string | null;
  caption?: string | null;
  dataUrl?: string;
  /** Where to download a photo that moves from the server to the device. */
  url?: string;
}

/** All data of an account on this device, as one document: for a backup file, and for moves to and from the server. */
export interface LocalExportFile {
  version: number;
  exportedAt: string;
  /** The account that a backup belongs to; missing in older ones, and in what moves. */
  ownerId?: string;
  collections: Partial<Record<Collection, DeviceRecord[]>>;
  photos: ExportedPhoto[];
  /** Tombstones of programs and days that the server still has. */
  deletions?: ProgramDeletion[];
}

/** A backup, whose photos are read one by one: a phone's memory has no room for all. */
export interface BackupFile extends Omit<LocalExportFile, "photos"> {
  photos?: Iterable<ExportedPhoto> | AsyncIterable<ExportedPhoto>;
}

export type ExportScope = Partial<Record<Collection | "photos", boolean>>;
export type ImportCounts = Record<Collection | "photos", number>;

/** Everything is included unless set to `false`; photos only with the measurements to which they belong. */
export function normalizeExportScope(scope?: ExportScope | null): Required<ExportScope> {
  const included = (name: Collection | "photos") => scope?.[name] !== false;
  const collections = Object.fromEntries(COLLECTIONS.map((name) => [name, included(name)])) as Record<
    Collection,
    boolean
  >;
  return { ...collections, photos: included("photos") && collections.measurement };
}

// Ready for use: no screen needs it yet.
export const isEmptyExportScope = (scope?: ExportScope | null): boolean =>
  !Object.values(normalizeExportScope(scope)).includes(true);

/**
 * Whether a program or day created here is uploaded on its own, before or after the records of a move, and so gets a
 * new id on the server. Only a new day in a server program is sent with the records.
 */
function isUploadedSeparately(record: DeviceRecord, madeHere: ReadonlySet<unknown>): boolean {
  const { local, serverId, programId, id } = record;
  return Boolean(serverId) || madeHere.has(id) || (local === true && madeHere.has(programId ?? null));
}

/**
 * The account's data on this device, for a backup. `forMove` leaves out what is uploaded separately in a move to the
 * server: photos, and programs created here.
 */
export async function exportLocalData(
  scope?: ExportScope | null,
  { forMove = false }: { forMove?: boolean } = {},
): Promise<LocalExportFile> {
  const job = ownedJob();
  const wanted = normalizeExportScope(scope);
  const collections: LocalExportFile["collections"] = {};
  const programs = forMove ? await job.list<DeviceRecord>("program") : [];
  const madeHere = new Set([null, ...programs.filter(({ local }) => local).map(({ id }) => id)]);
  for (const name of COLLECTIONS) {
    if (!wanted[name]) continue;
    const records = await job.list<DeviceRecord>(name);
    const isPlan = name === "program" || name === "routine";
    collections[name] =
      forMove && isPlan ? records.filter((record) => !isUploadedSeparately(record, madeHere)) : records;
  }
  const photos: ExportedPhoto[] = [];
  if (wanted.photos && !forMove) for await (const photo of exportedPhotos(job)) photos.push(photo);
  // If another account has signed in meanwhile, the file would be incomplete without showing it.
  job.check();
  const file = { version: LOCAL_EXPORT_VERSION, exportedAt: isoNow(), collections, photos };
  return forMove ? file : { ...file, ownerId: job.owner, deletions: listProgramDeletions() };
}

/** The account's photos on this device, each read when it is needed. */
export async function* exportedPhotos({ check }: OwnedJob): AsyncGenerator<ExportedPhoto> {
  const listed = await listPendingProgressPhotos();
  // Nobody else can read the photos, and without them the file would be incomplete without showing it.
  check();
  for (const [place, { pendingPhotoId, angle, createdAt, measurementId, caption }] of listed.entries()) {
    jobProgress.set(place / listed.length);
    const dataUrl = await getPendingPhotoUploadDataUrl(pendingPhotoId)
      // If a picture can't be compressed, export the original.
      .catch(() => getPendingPhotoBlob(pendingPhotoId))
      .catch(() => null);
    check();
    if (!dataUrl) continue;
    const photo: AllFields<ExportedPhoto, "url"> = { angle, createdAt, measurementId, caption, dataUrl };
    yield photo;
  }
}

/** Why a file can't be imported; null when it can. */
export function validateExportPayload(value: unknown) {
  if (!isObject(value)) return "notAnObject";
  if (value.version !== LOCAL_EXPORT_VERSION) return "unsupportedVersion";
  const { collections } = value;
  if (!isObject(collections)) return "missingCollections";
  if (COLLECTIONS.some((name) => name in collections && !Array.isArray(collections[name])))
    return "badCollection";
  return "photos" in value && !isList(value.photos) ? "badPhotos" : null;
}

/**
 * The key under which a record is stored. Health records have no id, so theirs is built from the date or the provider.
 */
function keyOf(collection: Collection, record: DeviceRecord, position: number): string {
  if (collection === "dailyLog") return String(record.logDate ?? "").slice(0, 10) || `row-${position}`;
  if (collection === "health" && record.date) return `day:${String(record.date).slice(0, 10)}`;
  if (collection === "health" && record.provider) return `connection:${record.provider}`;
  return record.id ?? `row-${position}`;
}

type Entry = [key: string, DeviceRecord];

/** The records of a file as they are stored, by their keys. */
const entriesOf = ({ collections }: BackupFile, name: Collection): Entry[] =>
  (collections[name] ?? []).flatMap((record, position) => {
    if (!isObject(record)) return [];
    const readable = readableRecord(name, record);
    return [[keyOf(name, readable, position), readable] as Entry];
  });

/**
 * Whether a backup is another account's. Older ones without `ownerId` are told by the owners of their records. Days and
 * weights may have none, and programs may have the coach who created them.
 */
const isOfAnother = (file: BackupFile, owner: string): boolean =>
  file.ownerId
    ? String(file.ownerId) !== owner
    : MIGRATABLE_COLLECTIONS.some((name) =>
        entriesOf(file, name).some(([, record]) => !belongsTo(record, owner)),
      );

/** An unedited copy of somebody else's program: it can be fetched again. */
const isMereCopy = (record: DeviceRecord, owner: string): boolean =>
  Boolean(record.pulledAt) &&
  String(record.updatedAt ?? "") <= String(record.pulledAt) &&
  !belongsTo(record, owner);

/**
 * Whether the device has an older version from the server, never edited here. After a change of phone nobody has seen
 * it, so replacing it needs no warning.
 */
const isOlderCopy = (held: DeviceRecord, record: DeviceRecord): boolean =>
  Boolean(held.pulledAt) &&
  changedAt(held) <= changedAt({ updatedAt: held.pulledAt }) &&
  changedAt(held) < changedAt(record);

/** A backup prepared for import. One of another account is converted to this account. */
async function preparedForImport(file: BackupFile, job: OwnedJob) {
  const isForeign = isOfAnother(file, job.owner);
  const own = isForeign ? convertToOwner(file, job.owner) : file;
  const asNow = { ...own, collections: await withServerIds(job, own.collections) };
  return { isForeign, own: await withoutDeletionsOfUsed(job, asNow) };
}

interface Brought {
  key: string;
  record: DeviceRecord;
  /** What the device holds under the same key. */
  held?: DeviceRecord;
}

/**
 * The records of a backup that are missing or different here. Equal ones aren't replaced, so they keep their sync
 * state. Nor are unedited copies of somebody else's programs.
 */
async function missingHere(job: OwnedJob, name: Collection, entries: Entry[]): Promise<Brought[]> {
  const here = new Map(entries.length > 0 ? await job.entries(name) : []);
  return entries
    .map(([key, record]) => ({ key, record, held: here.get(key) }))
    .filter(
      ({ record, held }) => !held || !(haveSameEntries(name, record, held) || isMereCopy(held, job.owner)),
    );
}

export interface Replacement {
  /** The number of records on the device that would be replaced by different ones. */
  count: number;
  /** The file comes from another account. */
  isForeign: boolean;
}

/** What an import would replace here. Health data don't count: they can be read again. */
export async function whatImportReplaces(payload: unknown): Promise<Replacement> {
  const file = checked(payload);
  const job = ownedJob();
  const { isForeign, own } = await preparedForImport(file, job);
  let count = 0;
  for (const name of COLLECTIONS) {
    const brought = name === "health" ? [] : await missingHere(job, name, entriesOf(own, name));
    count += brought.filter(({ held, record }) => held && !isOlderCopy(held, record)).length;
  }
  return { count, isForeign };
}

const checked = (file: unknown): BackupFile => {
  const code = validateExportPayload(file);
  if (code)
    throw Object.assign(new PlainError(translateOutsideReact(`app.more.dataStorage.invalidFile.${code}`)), {
      code,
    });
  return file as BackupFile;
};

/** Imports a file's records, over those with the same keys; returns how many of each kind the file contains. */
export async function importRecords(
  payload: unknown,
  newIn = async (_name: Collection, entries: Entry[]) => entries,
): Promise<ImportCounts> {
  const file = checked(payload);
  const job = ownedJob();
  const counts = Object.fromEntries([...COLLECTIONS, "photos"].map((name) => [name, 0])) as ImportCounts;
  for (const name of COLLECTIONS) {
    const entries = entriesOf(file, name);
    await changeRecords(async () => job.putAll(name, await newIn(name, entries)));
    counts[name] = entries.length;
  }
  return counts;
}

const isValidTime = (text: unknown): text is string =>
  typeof text === "string" && !Number.isNaN(Date.parse(text));

/** Only URLs of the web and of the server itself are fetched. */
export const fetchable = (url: string | undefined): string | null => {
  if (!url) return null;
  if (/^https?:\/\//i.test(url)) return url;
  return url.startsWith("/") && !url.startsWith("//") ? API_ORIGIN + url : null;
};

/** Whether a photo whose download failed is gone for good. */
export async function isPhotoGone({ url }: ExportedPhoto): Promise<boolean> {
  const address = fetchable(url);
  return !address || isPictureGone(address);
}

/** Imports one photo of a file, unless it is here already; false if there is no picture to be had. */
export async function importPhoto(
  { check }: OwnedJob,
  { dataUrl, url, angle, measurementId, caption, createdAt: writtenAt }: ExportedPhoto,
): Promise<boolean> {
  const address = fetchable(url);
  const data = dataUrl || (address && (await downloadAsDataUrl(address)));
  if (!data) return false;
  check();
  const createdAt = isValidTime(writtenAt) ? writtenAt : undefined;
  if (await isPhotoKept(data, { angle, createdAt })) return true;
  // Without `clientId`: it belongs to the signed-in account now, whatever the file says.
  const kept: AllFields<PendingPhotoOptions, "clientId" | "addedAt"> = {
    angle,
    measurementId,
    caption,
    createdAt,
    localOnly: true,
  };
  await savePendingPhotoBlob(data, kept);
  return true;
}

/** Imports a backup: records, then photos. A damaged file changes nothing. */
export async function importLocalData(file: unknown): Promise<ImportCounts> {
  const job = ownedJob();
  const { own } = await preparedForImport(checked(file), job);
  const { photos = [] } = own;
  const origin = await readOrigin(job.owner);
  // Whether a restored program counts as an edit. If it is missing on a phone with all of the data, its owner has
  // deleted it here and wants it back. On a new phone, the server may have a later version.
  const isWanted = ({ record, held }: Brought) =>
    belongsTo(record, job.owner) && (held !== undefined || origin === "whole");
  const counts = await importRecords(own, async (name, entries) =>
    (await missingHere(job, name, entries)).map((brought) => {
      const { key, record, held } = brought;
      const isPlan = name === "program" || name === "routine";
      if (isPlan) return [key, isWanted(brought) ? asLocalEdit(record, held) : record];
      // The owner has chosen the backup's version. It has to be the newer one, or the next move would replace it.
      return [key, held && name !== "health" ? { ...record, updatedAt: editTime(held) } : record];
    }),
  );
  await restoreArrangement(job, own);
  for await (const photo of photos)
    if (isObject(photo) && (await importPhoto(job, photo))) counts.photos += 1;
  // The backup may lack what was entered after it. Noted last: if the import is interrupted, the app asks for it again.
  if (origin === "elsewhere") await noteOrigin(job.owner, "partial");
  return counts;
}

/** Parses a backup that may be too long for memory. Its photos are parsed again, one by one, when they are imported. */
export async function parseBackup(text: LongText): Promise<unknown> {
  const isPhoto = ({ list }: Listed) => list === "photos";
  const file = await parsePieces(text.pieces(), (listed) => (isPhoto(listed) ? null : listed.item));
  async function* photos() {
    for await (const listed of objectsIn(text.pieces())) if (isPhoto(listed)) yield listed.item;
  }
  return isObject(file) && Array.isArray(file.photos) ? { ...file, photos: photos() } : file;
}

export async function clearLocalData(): Promise<void> {
  await clearAllCollections();
  await clearPendingPhotoBlobs();
}

/** Writes a backup file and offers it to other apps; returns its URI. */
export const downloadExport = (file: object, fileName = "korvane-backup.json"): Promise<string> =>
  shareTextFile(fileName, jsonPieces(file, "  "), "application/json");
