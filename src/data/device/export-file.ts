import type { AllFields } from "@/domain/all-fields";
import { isEnteredAlike } from "@/domain/entered";
import { readableRecord } from "@/domain/record-kinds";
import { isObject } from "@/domain/values";
import { translateOutsideReact } from "@/i18n/locale";
import { isoNow } from "@/platform/clock";
import { API_ORIGIN } from "@/platform/server-origin";
import { shareTextFile } from "@/platform/share-file";
import { noteOrigin, readOrigin } from "./data-origin";
import { changedAt, editTime } from "./edit-times";
import { madeOwn } from "./foreign-backup";
import { jsonPieces } from "./json-pieces";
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
import { downloadAsDataUrl, isGone } from "./photo-download";
import { PlainError } from "./plain-error";
import { listProgramDeletions, type ProgramDeletion } from "./programs/mirror";
import { asEdited, restoreArrangement, underServerIds, withoutDeletionsOfUsed } from "./programs/restored";
import {
  belongsTo,
  COLLECTIONS,
  type Collection,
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
  /** Where the server offers a photo that is to move to the device. */
  url?: string;
}

/** All that a device holds of an account, as one document: the backup file, and what moves to and from the server. */
export interface LocalExportFile {
  version: number;
  exportedAt: string;
  /** The account that a backup belongs to; missing in older ones, and in what moves. */
  ownerId?: string;
  collections: Partial<Record<Collection, DeviceRecord[]>>;
  photos: ExportedPhoto[];
  /** Programs and days that the server still has. */
  deletions?: ProgramDeletion[];
}

export type ExportScope = Partial<Record<Collection | "photos", boolean>>;
export type ImportCounts = Record<Collection | "photos", number>;

/** What isn't plainly left out is in; photos need the measurements to which they belong. */
export function normalizeExportScope(scope?: ExportScope | null): Required<ExportScope> {
  const included = (name: Collection | "photos") => scope?.[name] !== false;
  const collections = Object.fromEntries(COLLECTIONS.map((name) => [name, included(name)])) as Record<
    Collection,
    boolean
  >;
  return { ...collections, photos: included("photos") && collections.measurement };
}

// Nothing uses this yet.
export const isEmptyExportScope = (scope?: ExportScope | null): boolean =>
  !Object.values(normalizeExportScope(scope)).includes(true);

/**
 * What of a program goes along with the records of a move: only a new day in a program that the server knows. All else that
 * was made here is sent by itself, before or after them, and gets other ids there.
 */
function isSentAlone(record: DeviceRecord, madeHere: ReadonlySet<unknown>): boolean {
  const { local, serverId, programId, id } = record;
  return Boolean(serverId) || madeHere.has(id) || (local === true && madeHere.has(programId ?? null));
}

/** A move to the server carries the pictures one by one afterwards, and no program that it has sent before. */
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
      forMove && isPlan ? records.filter((record) => !isSentAlone(record, madeHere)) : records;
  }
  const photos = wanted.photos && !forMove ? await exportedPhotos() : [];
  // Had somebody else signed in meanwhile, the file would lack what was read after that, and look whole.
  job.check();
  const file = { version: LOCAL_EXPORT_VERSION, exportedAt: isoNow(), collections, photos };
  return forMove ? file : { ...file, ownerId: job.owner, deletions: listProgramDeletions() };
}

async function exportedPhotos(): Promise<ExportedPhoto[]> {
  const photos: ExportedPhoto[] = [];
  for (const {
    pendingPhotoId,
    angle,
    createdAt,
    measurementId,
    caption,
  } of await listPendingProgressPhotos()) {
    const dataUrl = await getPendingPhotoUploadDataUrl(pendingPhotoId)
      // A picture that can't be made smaller goes as it is.
      .catch(() => getPendingPhotoBlob(pendingPhotoId))
      .catch(() => null);
    if (!dataUrl) continue;
    const photo: AllFields<ExportedPhoto, "url"> = { angle, createdAt, measurementId, caption, dataUrl };
    photos.push(photo);
  }
  return photos;
}

/** Why a file can't be imported; null when it can. */
export function validateExportPayload(value: unknown) {
  if (!isObject(value)) return "notAnObject";
  if (value.version !== LOCAL_EXPORT_VERSION) return "unsupportedVersion";
  const { collections } = value;
  if (!isObject(collections)) return "missingCollections";
  if (COLLECTIONS.some((name) => name in collections && !Array.isArray(collections[name])))
    return "badCollection";
  return "photos" in value && !Array.isArray(value.photos) ? "badPhotos" : null;
}

/** The key under which a record is stored. Health records bear no id, so theirs is made from what they hold. */
function keyOf(collection: Collection, record: DeviceRecord, position: number): string {
  if (collection === "dailyLog") return String(record.logDate ?? "").slice(0, 10) || `row-${position}`;
  if (collection === "health" && record.date) return `day:${String(record.date).slice(0, 10)}`;
  if (collection === "health" && record.provider) return `connection:${record.provider}`;
  return record.id ?? `row-${position}`;
}

type Entry = [key: string, DeviceRecord];

/** The records of a file as they are stored, by their keys. */
const entriesOf = ({ collections }: LocalExportFile, name: Collection): Entry[] =>
  (collections[name] ?? []).flatMap((record, position) => {
    if (!isObject(record)) return [];
    const readable = readableRecord(name, record);
    return [[keyOf(name, readable, position), readable] as Entry];
  });

/** Days and weights made on a phone name nobody, and programs perhaps the coach who has made them. */
const isOfAnother = (file: LocalExportFile, owner: string): boolean =>
  file.ownerId
    ? String(file.ownerId) !== owner
    : MIGRATABLE_COLLECTIONS.some((name) =>
        entriesOf(file, name).some(([, record]) => !belongsTo(record, owner)),
      );

/** Somebody else's program that the device has only copied: it can be read again. */
const isMereCopy = (record: DeviceRecord, owner: string): boolean =>
  Boolean(record.pulledAt) &&
  String(record.updatedAt ?? "") <= String(record.pulledAt) &&
  !belongsTo(record, owner);

/** An earlier version from the server, in which nothing was edited here: whoever has a new phone never saw it there. */
const isOlderCopy = (held: DeviceRecord, record: DeviceRecord): boolean =>
  Boolean(held.pulledAt) &&
  changedAt(held) <= changedAt({ updatedAt: held.pulledAt }) &&
  changedAt(held) < changedAt(record);

/** A backup as it goes in. That of another account becomes this one's own. */
async function asItGoesIn(file: LocalExportFile, job: OwnedJob) {
  const isForeign = isOfAnother(file, job.owner);
  const own = isForeign ? madeOwn(file, job.owner) : file;
  const asNow = { ...own, collections: await underServerIds(job, own.collections) };
  return { isForeign, own: await withoutDeletionsOfUsed(job, asNow) };
}

interface Brought {
  key: string;
  record: DeviceRecord;
  /** What the device holds under the same key. */
  held?: DeviceRecord;
}

/** Of a backup only what isn't here. A record that holds the same entries stays, with what syncing has noted on it. */
async function missingHere(job: OwnedJob, name: Collection, entries: Entry[]): Promise<Brought[]> {
  const here = new Map(entries.length > 0 ? await job.entries(name) : []);
  return entries
    .map(([key, record]) => ({ key, record, held: here.get(key) }))
    .filter(
      ({ record, held }) => !held || !(isEnteredAlike(name, record, held) || isMereCopy(held, job.owner)),
    );
}

export interface Replacement {
  /** So many records on the device would be replaced by different ones. */
  count: number;
  /** The file comes from another account. */
  isForeign: boolean;
}

/** What an import would do to the records that are here. Health data don't count: they can be read again. */
export async function whatImportReplaces(payload: unknown): Promise<Replacement> {
  const file = checked(payload);
  const job = ownedJob();
  const { isForeign, own } = await asItGoesIn(file, job);
  let count = 0;
  for (const name of COLLECTIONS) {
    const brought = name === "health" ? [] : await missingHere(job, name, entriesOf(own, name));
    count += brought.filter(({ held, record }) => held && !isOlderCopy(held, record)).length;
  }
  return { count, isForeign };
}

const checked = (file: unknown): LocalExportFile => {
  const code = validateExportPayload(file);
  if (code)
    throw Object.assign(new PlainError(translateOutsideReact(`app.more.dataStorage.invalidFile.${code}`)), {
      code,
    });
  return file as LocalExportFile;
};

/** Adds a file's records to what the device holds; answers how many of each kind there were. */
export async function importRecords(
  payload: unknown,
  newIn = async (_name: Collection, entries: Entry[]) => entries,
): Promise<ImportCounts> {
  const file = checked(payload);
  const job = ownedJob();
  const counts = Object.fromEntries([...COLLECTIONS, "photos"].map((name) => [name, 0])) as ImportCounts;
  for (const name of COLLECTIONS) {
    const entries = entriesOf(file, name);
    await job.putAll(name, await newIn(name, entries));
    counts[name] = entries.length;
  }
  return counts;
}

const isValidTime = (text: unknown): text is string =>
  typeof text === "string" && !Number.isNaN(Date.parse(text));

/** Only addresses of the web and of the server itself are fetched. */
export const fetchable = (url: string | undefined): string | null => {
  if (!url) return null;
  if (/^https?:\/\//i.test(url)) return url;
  return url.startsWith("/") && !url.startsWith("//") ? API_ORIGIN + url : null;
};

/** Whether a photo that didn't come will never come. */
export async function isPhotoGone({ url }: ExportedPhoto): Promise<boolean> {
  const address = fetchable(url);
  return !address || isGone(address);
}

/** Keeps one photo of a file, unless it is here already; false when there is no picture to be had. */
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
  // It is one's own from now on, whatever the file says.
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
  const { own } = await asItGoesIn(checked(file), job);
  const { photos = [] } = own;
  const origin = await readOrigin(job.owner);
  // On a phone that has all there is, their owner has deleted what is missing. On a new one the server may know better.
  const isWanted = ({ record, held }: Brought) =>
    belongsTo(record, job.owner) && (held !== undefined || origin === "whole");
  const counts = await importRecords(own, async (name, entries) =>
    (await missingHere(job, name, entries)).map((brought) => {
      const { key, record, held } = brought;
      const isPlan = name === "program" || name === "routine";
      if (isPlan) return [key, isWanted(brought) ? asEdited(record, held) : record];
      // Its owner has chosen it over what was here. At a move it would else be the older one.
      return [key, held && name !== "health" ? { ...record, updatedAt: editTime(held) } : record];
    }),
  );
  await restoreArrangement(job, own);
  for (const photo of photos) if (isObject(photo) && (await importPhoto(job, photo))) counts.photos += 1;
  // It may be older than what was lost, and holds nothing that came after it. Closed before, the app asks for it again.
  if (origin === "elsewhere") await noteOrigin(job.owner, "partial");
  return counts;
}

export async function clearLocalData(): Promise<void> {
  await clearAllCollections();
  await clearPendingPhotoBlobs();
}

/** Writes a backup file and offers it to other apps; answers its address. */
export const downloadExport = (file: object, fileName = "korvane-backup.json"): Promise<string> =>
  shareTextFile(fileName, jsonPieces(file, "  "), "application/json");
