import type { AllFields } from "@/domain/all-fields";
import { readMoment, toIsoDate } from "@/domain/dates";
import { isoNow } from "@/platform/clock";
import { sha256 } from "@/platform/digest";
import { randomId } from "@/platform/random";
import { serially } from "@/platform/serially";
import type { DayKey } from "@/platform/today";
import { getLocalDataOwner, requireLocalDataOwner } from "./data-owner";
import { isLikelyNetworkError } from "./failure-kinds";
import { unlessFull } from "./full-phone";
import { compressImageToDataUrl, PROGRESS_PHOTO_MAX_BYTES } from "./image-compression";
import { listOutbox, type OutboxEntry, removeOutbox } from "./outbox";
import { createStore, del, delTogether, get, getMany, keys, set, setTogether } from "./stores";

// Progress photos that are not on the server: kept here for good, or waiting for their upload. A small index stands
// beside the pictures, so that listing and measuring them reads none.

interface PhotoFacts {
  /** On the day that it belongs to. */
  createdAt: string;
  /** The moment itself, where that is known. */
  addedAt?: string;
  byteLength: number;
  angle: string | null;
  measurementId: string | null;
  clientId: string | null;
  caption: string | null;
  /** True: it stays on this device. False: it waits in the outbox. */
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
  /** Once its upload went out without an answer: the photos like it that the server had before. */
  sentBeside?: readonly string[];
}

const INDEX = "korvane:index";
const store = createStore(
  "korvane-pending-photos",
  "v1",
  `SELECT DISTINCT json_extract(json_each.value, '$.ownerId') AS owner
    FROM $table AS kept, json_each(kept.value) WHERE kept.key = '${INDEX}'`,
);

/** A list shows this in the photo's place: a year of whole ones would not fit into a phone's memory. */
const PREVIEW = { maxDimension: 360, quality: 0.7 };
const previewKey = (id: string): string => `${id}:preview`;
/** What is left of a picture that was deleted while its upload may have arrived: by this its copy is still known. */
const traceKey = (id: string): string => `${id}:trace`;

type Index = Record<string, PhotoFacts>;

const sizeOf = (dataUrl: string): number =>
  Math.floor((dataUrl.slice(dataUrl.indexOf(",") + 1).length * 3) / 4);

const factsOf = ({ dataUrl, mimeType: _, ...facts }: PendingPhoto): PhotoFacts => ({
  ...facts,
  byteLength: typeof facts.byteLength === "number" ? facts.byteLength : sizeOf(dataUrl ?? ""),
});

/** The index of what is there: a damaged file may have lost pictures that it names. */
async function readIndex(): Promise<Index> {
  const [index, ids] = await Promise.all([get<Index>(INDEX, store), keys<string>(store)]);
  if (!index) return indexOf(ids);
  const there = new Set(ids);
  return Object.fromEntries(Object.entries(index).filter(([id]) => there.has(id)));
}

/** Made from the pictures where there is none: one after another, as a phone's memory has no room for all. */
async function indexOf(ids: readonly string[]): Promise<Index> {
  const index: Index = {};
  for (const id of ids) {
    const photo = await get<PendingPhoto>(id, store);
    if (typeof photo?.dataUrl === "string") index[id] = factsOf(photo);
  }
  return index;
}

/** A photo and its place in the index change in one step. */
const inTurn = <Result>(job: () => Promise<Result>): Promise<Result> => serially("pending-photos", job);

const isMine = ({ ownerId }: PhotoFacts, owner = getLocalDataOwner()): boolean =>
  owner !== null && ownerId === owner;

// Photos that were just kept are about to get their upload.
const underWay = new Set<string>();

/** Its upload could not be queued. From now on the photo counts as one that lacks it. */
export const leaveWithoutUpload = (id: string): void => void underWay.delete(id);

/** The entry that sends a photo. By its name the photo is still known when it has arrived. */
export const uploadOf = (id: string): string => `upload-${id}`;

/** Keeps a photo for the signed-in account; answers its id. */
export async function savePendingPhotoBlob(
  data: unknown,
  options: PendingPhotoOptions = {},
): Promise<string> {
  const ownerId = requireLocalDataOwner();
  if (typeof data !== "string" || !data) throw new Error("Missing photo data");
  const dataUrl = data.startsWith("data:") ? data : `data:image/jpeg;base64,${data}`;
  const id = randomId("pending-photo");
  underWay.add(id);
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
  await inTurn(async () =>
    setTogether(
      [
        [id, photo],
        [INDEX, { ...(await readIndex()), [id]: factsOf(photo) }],
      ],
      store,
    ),
  );
  // A preview that can't be made now is made when a list asks for it; the photo itself is safe.
  await makePreview(id, dataUrl).catch(() => undefined);
  return id;
}

async function makePreview(id: string, dataUrl: string): Promise<string> {
  const preview = await compressImageToDataUrl(dataUrl, PREVIEW);
  await inTurn(async () => {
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

/** Small pictures of the signed-in account's photos, by id. What can't be read is left out. */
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

/** The photo as a data address; null when it is missing or another account's. */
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

// Nothing uses this yet.
export const getPendingPhotoDataUrl = getPendingPhotoUploadDataUrl;

const dayOf = (createdAt: string | null | undefined): DayKey | null => {
  const taken = readMoment(createdAt);
  return taken && toIsoDate(taken);
};

/** What they show counts, and not as which kind of picture they were read. */
export const isSamePicture = (one: string, other: string): boolean =>
  one.slice(one.indexOf(",") + 1) === other.slice(other.indexOf(",") + 1);

/**
 * Whether a photo is this very picture. One of them may have been made smaller, for a copy or on its way to the server.
 * Undefined where nobody can tell any more.
 */
export async function isPicture(id: string, dataUrl: string): Promise<boolean | undefined> {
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
    if (await isPicture(photo.pendingPhotoId, dataUrl)) return true;
  }
  return false;
}

const removeAll = (ids: string[]): Promise<void> =>
  inTurn(async () => {
    const left = Object.entries(await readIndex()).filter(([id]) => !ids.includes(id));
    await delTogether([...ids, ...ids.map(previewKey)], store);
    await set(INDEX, Object.fromEntries(left), store);
  });

export async function removePendingPhotoBlob(id: string | null | undefined): Promise<void> {
  if (!id) return;
  await removeAll([id]);
  await del(traceKey(id), store);
}

/** Deletes a picture of which a copy may be on the server. */
export async function removeSentPicture(id: string): Promise<void> {
  const sent = await getPendingPhotoUploadDataUrl(id).catch(() => null);
  // A full phone has no room even for this, but the picture goes.
  if (sent) await set(traceKey(id), await traceOf(sent), store).catch(() => undefined);
  await removeAll([id]);
}

/** What the queue holds of a photo that is to be sent. */
export interface PhotoUpload {
  pendingPhotoId: string;
  measurementId: string;
  angle: string;
  caption?: string;
  clientId?: string;
}

const uploads = (queue: OutboxEntry[]) =>
  queue.filter(({ type }) => type === "body.uploadPhoto") as OutboxEntry<Partial<PhotoUpload>>[];

/** Deletes a photo and every upload that waits for it. */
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
        // The upload knows better: a newer check-in may have taken the place of the one that it was taken for.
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

/**
 * Photos that should be sent and have no upload: the app was closed before it stood in the queue, or the phone had no
 * room for it.
 */
export async function listForgottenPhotos(): Promise<(PhotoFacts & { pendingPhotoId: string })[]> {
  const queued = uploads(await listOutbox()).map(({ body }) => body?.pendingPhotoId);
  return Object.entries(await readIndex())
    .filter(([id, facts]) => isMine(facts) && !facts.localOnly && !queued.includes(id) && !underWay.has(id))
    .map(([pendingPhotoId, facts]) => ({ ...facts, pendingPhotoId }));
}

export async function clearPendingPhotoBlobs(): Promise<void> {
  const owner = getLocalDataOwner();
  const mine = Object.entries(await readIndex()).filter(([, facts]) => isMine(facts, owner));
  await removeAll(mine.map(([id]) => id));
}

/** Photos kept before anybody had signed in go to the first who does, once the phone has room to note it. */
export async function claimUnownedPendingPhotos(userId: string | null | undefined): Promise<void> {
  if (!userId) return;
  const claim = inTurn(async () => {
    const index = await readIndex();
    const ids = Object.keys(index).filter((id) => !index[id]?.ownerId);
    if (ids.length === 0) return;
    const photos = await getMany<PendingPhoto>(ids, store);
    for (const [at, id] of ids.entries())
      if (photos[at]) await set(id, { ...photos[at], ownerId: String(userId) }, store);
    const claimed = Object.fromEntries(ids.map((id) => [id, { ...index[id], ownerId: String(userId) }]));
    await set(INDEX, { ...index, ...claimed }, store);
  });
  await claim.catch(unlessFull);
}

/** Says whether a photo stays here or waits for its upload. */
export const setPendingPhotoLocalOnly = (id: string, localOnly: boolean): Promise<void> =>
  inTurn(async () => {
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

/** What waits to be sent. Photos that stay here for good are nobody's upload. */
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

// Nothing uses this yet.
/** Whether a photo whose upload failed so waits here for the next try. */
export const shouldQueuePhotoUpload = (error: unknown): boolean =>
  isLikelyNetworkError(error) || isPhotoStorageUnavailableError(error);
