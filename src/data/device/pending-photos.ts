import type { AllFields } from "@/domain/all-fields";
import { parseTimestamp, toIsoDate } from "@/domain/dates";
import { isoNow } from "@/platform/clock";
import { sha256 } from "@/platform/digest";
import { randomId } from "@/platform/random";
import type { DayKey } from "@/platform/today";
import { serially } from "../serially";
import { getLocalDataOwner, requireLocalDataOwner } from "./data-owner";
import { isLikelyNetworkError } from "./failure-kinds";
import { ignoreFullDisk } from "./full-disk";
import { compressImageToDataUrl, PROGRESS_PHOTO_MAX_BYTES } from "./image-compression";
import { listOutbox, type OutboxEntry, removeOutbox } from "./outbox";
import { createStore, del, delTogether, get, getMany, keys, set, setTogether } from "./stores";

// Progress photos that are not on the server: kept here for good, or queued for upload. An index is stored beside the
// pictures, so that listing them and adding up their sizes reads none.

interface PhotoFacts {
  /** On the day to which the photo belongs. */
  createdAt: string;
  /** The actual time, if known. */
  addedAt?: string;
  byteLength: number;
  angle: string | null;
  measurementId: string | null;
  clientId: string | null;
  caption: string | null;
  /** True: it stays on this device. False: it is queued for upload. */
  localOnly: boolean;
  ownerId?: string;
}

interface PendingPhoto extends PhotoFacts {
  dataUrl: string;
  mimeType: "image/jpeg";
}

export interface PendingPhotoOptions {
  angle?: string | null;
  measurementId?: string | null;
  clientId?: string | null;
  caption?: string | null;
  localOnly?: boolean;
  createdAt?: string;
  addedAt?: string;
}

export interface ListedPhoto {
  id: string;
  pendingPhotoId: string;
  angle: string | null;
  createdAt: string | null;
  addedAt?: string;
  measurementId: string | null;
  clientId: string | null;
  caption?: string | null;
  local: true;
  localOnly: boolean;
  /** After an upload without a response: ids of similar photos that the server had before. */
  sentBeside?: readonly string[];
}

const INDEX = "korvane:index";
const store = createStore(
  "korvane-pending-photos",
  "v1",
  `SELECT DISTINCT json_extract(json_each.value, '$.ownerId') AS owner
    FROM $table AS kept, json_each(kept.value) WHERE kept.key = '${INDEX}'`,
);

/** Shown in lists: a year of full photos would not fit into a phone's memory. */
const PREVIEW = { maxDimension: 360, quality: 0.7 };
const previewKey = (id: string): string => `${id}:preview`;
/** The hash of a deleted picture whose upload may have arrived, to recognise the server's copy. */
const traceKey = (id: string): string => `${id}:trace`;

type Index = Record<string, PhotoFacts>;

const sizeOf = (dataUrl: string): number =>
  Math.floor((dataUrl.slice(dataUrl.indexOf(",") + 1).length * 3) / 4);

const factsOf = ({ dataUrl, mimeType: _, ...facts }: PendingPhoto): PhotoFacts => ({
  ...facts,
  byteLength: typeof facts.byteLength === "number" ? facts.byteLength : sizeOf(dataUrl ?? ""),
});

/** The index, without the pictures that a damaged file has lost. */
async function readIndex(): Promise<Index> {
  const [index, ids] = await Promise.all([get<Index>(INDEX, store), keys<string>(store)]);
  if (!index) return indexOf(ids);
  const there = new Set(ids);
  return Object.fromEntries(Object.entries(index).filter(([id]) => there.has(id)));
}

/** Rebuilds a missing index, one picture at a time: a phone's memory has no room for all. */
async function indexOf(ids: readonly string[]): Promise<Index> {
  const index: Index = {};
  for (const id of ids) {
    const photo = await get<PendingPhoto>(id, store);
    if (typeof photo?.dataUrl === "string") index[id] = factsOf(photo);
  }
  return index;
}

/** A mutex, since a photo and its index entry change together. */
const withLock = <Result>(job: () => Promise<Result>): Promise<Result> => serially("pending-photos", job);

const isMine = ({ ownerId }: PhotoFacts, owner = getLocalDataOwner()): boolean =>
  owner !== null && ownerId === owner;

// Photos stored in this run, whose uploads their callers queue.
const expectingUpload = new Set<string>();

/** Called if the upload couldn't be queued: `listForgottenPhotos` then includes the photo. */
export const leaveWithoutUpload = (id: string): void => void expectingUpload.delete(id);

/** The id of the entry that uploads a photo. It still identifies the photo after its arrival. */
export const uploadOf = (id: string): string => `upload-${id}`;

/** Stores a photo for the signed-in account; returns its id. */
export async function savePendingPhotoBlob(
  data: unknown,
  options: PendingPhotoOptions = {},
): Promise<string> {
  const ownerId = requireLocalDataOwner();
  if (typeof data !== "string" || !data) throw new Error("Missing photo data");
  const dataUrl = data.startsWith("data:") ? data : `data:image/jpeg;base64,${data}`;
  const id = randomId("pending-photo");
  expectingUpload.add(id);
  const photo: PendingPhoto = {
    dataUrl,
    mimeType: "image/jpeg",
    createdAt: options.createdAt ?? isoNow(),
    addedAt: options.addedAt,
    byteLength: sizeOf(dataUrl),
    angle: options.angle || null,
    measurementId: options.measurementId || null,
    clientId: options.clientId || null,
    caption: options.caption || null,
    localOnly: options.localOnly ?? false,
    ownerId,
  };
  await withLock(async () =>
    setTogether(
      [
        [id, photo],
        [INDEX, { ...(await readIndex()), [id]: factsOf(photo) }],
      ],
      store,
    ),
  );
  // If this fails, a list creates the preview later; the photo itself is safe.
  await makePreview(id, dataUrl).catch(() => undefined);
  return id;
}

async function makePreview(id: string, dataUrl: string): Promise<string> {
  const preview = await compressImageToDataUrl(dataUrl, PREVIEW);
  await withLock(async () => {
    const index = await readIndex();
    // The photo may have been deleted meanwhile.
    if (!Object.hasOwn(index, id)) return;
    await setTogether(
      [
        [previewKey(id), preview],
        [INDEX, index],
      ],
      store,
    );
  });
  return preview;
}

/** Previews of the signed-in account's photos, by id. Unreadable ones are left out. */
export async function getPendingPhotoPreviews(ids: readonly string[]): Promise<Record<string, string>> {
  const index = await readIndex();
  const mine = ids.filter((id) => index[id] && isMine(index[id]));
  const kept = await getMany<string>(mine.map(previewKey), store).catch((): string[] => []);
  const previews: Record<string, string> = {};
  for (const [at, id] of mine.entries()) {
    const photo = kept[at] ? null : await getPendingPhotoBlob(id).catch(() => null);
    const preview = kept[at] ?? (photo && (await makePreview(id, photo).catch(() => null)));
    if (preview) previews[id] = preview;
  }
  return previews;
}

/** The photo as a data URL; null if it is missing or another account's. */
export async function getPendingPhotoBlob(id: string | null | undefined): Promise<string | null> {
  if (!id) return null;
  const photo = await get<PendingPhoto>(id, store);
  return photo && isMine(photo) && typeof photo.dataUrl === "string" ? photo.dataUrl : null;
}

/** A picture as it is uploaded: a JPEG within the size that the server takes. */
const asUploaded = async (dataUrl: string): Promise<string> =>
  dataUrl.startsWith("data:image/jpeg") && sizeOf(dataUrl) <= PROGRESS_PHOTO_MAX_BYTES
    ? dataUrl
    : compressImageToDataUrl(dataUrl);

export async function getPendingPhotoUploadDataUrl(id: string | null | undefined): Promise<string | null> {
  const dataUrl = await getPendingPhotoBlob(id);
  return dataUrl && asUploaded(dataUrl);
}

// Ready for use: no screen needs it yet.
export const getPendingPhotoDataUrl = getPendingPhotoUploadDataUrl;

const dayOf = (createdAt: string | null | undefined): DayKey | null => {
  const taken = parseTimestamp(createdAt);
  return taken && toIsoDate(taken);
};

/** Compares the data without the MIME type, which may differ. */
export const isSamePicture = (one: string, other: string): boolean =>
  one.slice(one.indexOf(",") + 1) === other.slice(other.indexOf(",") + 1);

/**
 * Whether a photo is this very picture. Either may have been compressed, for a copy or for the upload. Undefined if
 * that can't be told any more.
 */
export async function hasPicture(id: string, dataUrl: string): Promise<boolean | undefined> {
  const photo = await getPendingPhotoBlob(id);
  if (!photo) {
    const trace = await get<string>(traceKey(id), store);
    return trace === undefined ? undefined : trace === (await traceOf(dataUrl));
  }
  const made = (picture: string) => asUploaded(picture).catch(() => picture);
  return (
    isSamePicture(photo, dataUrl) ||
    isSamePicture(await made(photo), dataUrl) ||
    isSamePicture(photo, await made(dataUrl))
  );
}

const traceOf = (dataUrl: string): Promise<string> => sha256(dataUrl.slice(dataUrl.indexOf(",") + 1));

/** The check-in for which it was taken. */
export const checkInOfPhoto = async (id: string): Promise<string | null> =>
  (await readIndex())[id]?.measurementId ?? null;

/** Whether the signed-in account has this very picture of the same day. On the server a photo has only a day. */
export async function isPhotoKept(
  dataUrl: string,
  { angle, createdAt }: PendingPhotoOptions,
): Promise<boolean> {
  const day = dayOf(createdAt);
  for (const photo of await listPendingProgressPhotos()) {
    if (photo.angle !== (angle || null) || (day && dayOf(photo.createdAt) !== day)) continue;
    if (await hasPicture(photo.pendingPhotoId, dataUrl)) return true;
  }
  return false;
}

const removeAll = (ids: string[]): Promise<void> =>
  withLock(async () => {
    const left = Object.entries(await readIndex()).filter(([id]) => !ids.includes(id));
    await delTogether([...ids, ...ids.map(previewKey)], store);
    await set(INDEX, Object.fromEntries(left), store);
  });

export async function removePendingPhotoBlob(id: string | null | undefined): Promise<void> {
  if (!id) return;
  await removeAll([id]);
  await del(traceKey(id), store);
}

/** Deletes a picture that may be on the server, keeping its hash. */
export async function removeSentPicture(id: string): Promise<void> {
  const sent = await getPendingPhotoUploadDataUrl(id).catch(() => null);
  // A full disk has no room for the hash, but the picture is deleted all the same.
  if (sent) await set(traceKey(id), await traceOf(sent), store).catch(() => undefined);
  await removeAll([id]);
}

/** The body of a queued photo upload. */
export interface PhotoUpload {
  pendingPhotoId: string;
  measurementId: string;
  angle: string;
  caption?: string;
  clientId?: string;
}

const uploads = (queue: OutboxEntry[]) =>
  queue.filter(({ type }) => type === "body.uploadPhoto") as OutboxEntry<Partial<PhotoUpload>>[];

/** Deletes a photo and its queued uploads. */
export async function removePendingProgressPhoto(id: string | null | undefined): Promise<void> {
  if (!id) return;
  await removePendingPhotoBlob(id);
  const named = uploads(await listOutbox()).filter(({ body }) => body?.pendingPhotoId === id);
  if (named.length > 0) await removeOutbox(named.map((entry) => entry.id));
}

/** The signed-in account's photos on this device, the newest first. */
export async function listPendingProgressPhotos(): Promise<ListedPhoto[]> {
  const queued = new Map<string, OutboxEntry<Partial<PhotoUpload>>>();
  for (const entry of uploads(await listOutbox())) {
    const id = entry.body?.pendingPhotoId;
    if (id && !queued.has(id)) queued.set(id, entry);
  }
  return Object.entries(await readIndex())
    .filter(([, facts]) => isMine(facts))
    .map(([id, facts]): AllFields<ListedPhoto> => {
      const upload = queued.get(id);
      return {
        id: `pending-${id}`,
        pendingPhotoId: id,
        angle: facts.angle || upload?.body.angle || null,
        createdAt: facts.createdAt || upload?.createdAt || null,
        addedAt: facts.addedAt,
        // The upload comes first: since the photo was taken, a newer check-in may have replaced the original one.
        measurementId: upload?.body.measurementId || facts.measurementId || null,
        clientId: facts.clientId || upload?.body.clientId || null,
        caption: facts.caption || upload?.body.caption || null,
        local: true,
        localOnly: facts.localOnly || !upload,
        sentBeside: upload?.notes?.tried ? upload.notes.knownIds : undefined,
      };
    })
    .sort((a, b) => (a.createdAt === b.createdAt ? 0 : (a.createdAt ?? "") < (b.createdAt ?? "") ? 1 : -1));
}

/** Photos to upload that aren't queued: the app was closed before that, or the disk was full. */
export async function listForgottenPhotos(): Promise<(PhotoFacts & { pendingPhotoId: string })[]> {
  const queued = uploads(await listOutbox()).map(({ body }) => body?.pendingPhotoId);
  return Object.entries(await readIndex())
    .filter(
      ([id, facts]) => isMine(facts) && !facts.localOnly && !queued.includes(id) && !expectingUpload.has(id),
    )
    .map(([pendingPhotoId, facts]) => ({ ...facts, pendingPhotoId }));
}

export async function clearPendingPhotoBlobs(): Promise<void> {
  const owner = getLocalDataOwner();
  const mine = Object.entries(await readIndex()).filter(([, facts]) => isMine(facts, owner));
  await removeAll(mine.map(([id]) => id));
}

/**
 * Assigns photos stored before any sign-in to the first account that signs in. On a full disk, a later start does it.
 */
export async function claimUnownedPendingPhotos(userId: string | null | undefined): Promise<void> {
  if (!userId) return;
  const claim = withLock(async () => {
    const index = await readIndex();
    const ids = Object.keys(index).filter((id) => !index[id]?.ownerId);
    if (ids.length === 0) return;
    const photos = await getMany<PendingPhoto>(ids, store);
    for (const [at, id] of ids.entries())
      if (photos[at]) await set(id, { ...photos[at], ownerId: String(userId) }, store);
    const claimed = Object.fromEntries(ids.map((id) => [id, { ...index[id], ownerId: String(userId) }]));
    await set(INDEX, { ...index, ...claimed }, store);
  });
  await claim.catch(ignoreFullDisk);
}

/** Sets whether a photo stays here or is queued for upload. */
export const setPendingPhotoLocalOnly = (id: string, localOnly: boolean): Promise<void> =>
  withLock(async () => {
    const photo = await get<PendingPhoto>(id, store);
    if (!photo) return;
    const changed = { ...photo, localOnly };
    const index = { ...(await readIndex()), [id]: factsOf(changed) };
    await setTogether(
      [
        [id, changed],
        [INDEX, index],
      ],
      store,
    );
  });

/** The size of the photos to upload, without those that stay here for good. */
export async function estimatePendingPhotoBytes(): Promise<number> {
  const waiting = Object.values(await readIndex()).filter((photo) => isMine(photo) && !photo.localOnly);
  return waiting.reduce((sum, { byteLength }) => sum + byteLength, 0);
}

const textOf = (error: unknown): string => String((error as Error | null)?.message || (error ?? ""));

const STORAGE_UNAVAILABLE =
  /photo storage|storage is not configured|on-device only|supabase upload failed|cannot write progress photos|progress-photos bucket|failed \(503\).*storage/i;

/** The server works but can't keep photos. */
export const isPhotoStorageUnavailableError = (error: unknown): boolean =>
  Boolean(error) && STORAGE_UNAVAILABLE.test(textOf(error));

// Ready for use: no screen needs it yet.
/** Whether a photo stays queued for a retry after this error. */
export const shouldQueuePhotoUpload = (error: unknown): boolean =>
  isLikelyNetworkError(error) || isPhotoStorageUnavailableError(error);
