import { compressImageToDataUrl, type ImageSource } from "@/data/device/image-compression";
import { forgetMediaUrl } from "@/data/device/media-cache";
import { listOutbox, type OutboxEntry, syncedServerIdFor } from "@/data/device/outbox";
import {
  getPendingPhotoBlob,
  getPendingPhotoPreviews,
  isPhotoStorageUnavailableError,
  leaveWithoutUpload,
  listPendingProgressPhotos,
  type PhotoUpload,
  removePendingPhotoBlob,
  removePendingProgressPhoto,
  removeSentPicture,
  savePendingPhotoBlob,
  setPendingPhotoLocalOnly,
  uploadOf,
} from "@/data/device/pending-photos";
import { requireFiles } from "@/data/device/records";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { body } from "@/data/server/endpoints/body";
import { reportError } from "@/data/server/error-reports";
import { queryKeys } from "@/data/server/query-keys";
import { onDay, toIsoDate } from "@/domain/dates";
import type { Measurement } from "@/domain/day/records";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";
import { hidePhoto } from "@/sync/changes/measurement-changes";
import { isProgressPhotosLocalOnly } from "@/sync/changes/photo-upload";
import { mutateWithOutbox } from "@/sync/mutate-with-outbox";
import { isQueued, isSavedOffline } from "@/sync/queued-write-result";
import { sendAgainSoon } from "@/sync/sending/sender";
import { createdIdOf } from "../core/created-id";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useOptimisticWrite, useWrite, type WriteOptions } from "../core/write";
import { measurementRepository } from "./measurements";

export interface NewPhoto {
  imageBase64: ImageSource;
  angle: string;
  measurementId?: string;
  /** The day that it belongs to; today by default. */
  day?: DayKey;
  /** The measurement to create first when there is none. */
  measurementDraft?: Measurement;
  clientId?: string;
  caption?: string;
}

/** A photo that is not on the server: it waits for its upload, or stays here. */
export interface KeptPhoto {
  offline: true;
  queued: boolean;
  underWay?: true;
  pendingPhotoId: string;
  localOnly?: true;
  storageUnavailable?: true;
}

/** The key of the notice that a photo is kept on this device; null for one that the server has or is about to get. */
export function savedPhotoTextKey(answer: unknown) {
  const { localOnly } = (answer ?? {}) as Partial<KeptPhoto>;
  // Checked first: such a photo is saved offline, too, but never uploaded.
  if (localOnly) return "app.progress.photoSavedLocal";
  return isSavedOffline(answer) ? "offline.photoQueuedToast" : null;
}

/**
 * Creates the check-in from the draft, in a write of its own. Until that has arrived, the photo refers to its outbox
 * entry.
 */
async function measurementFor({ measurementId, measurementDraft }: NewPhoto): Promise<string> {
  if (measurementId) return measurementId;
  if (!measurementDraft) throw new Error("Missing measurementId");
  const id = createdIdOf(await measurementRepository.addMeasurement(measurementDraft));
  if (!id) throw new Error("Missing measurementId");
  return id;
}

/** Whether new photos stay on this device for good. */
export const arePhotosKeptOnDevice = (): boolean => isProgressPhotosLocalOnly() || isLocalStorageMode();

async function uploadPhoto(photo: NewPhoto): Promise<unknown> {
  const { imageBase64, angle, clientId, caption } = photo;
  if (!imageBase64 || !angle) throw new Error("Missing required photo fields");
  const dataUrl = await compressImageToDataUrl(imageBase64);
  if (!dataUrl) throw new Error("Could not prepare photo for upload");
  const moment = new Date(now());
  const createdAt = onDay(photo.day ?? toIsoDate(moment), moment);
  const kept = { angle, clientId, caption, createdAt, addedAt: moment.toISOString() };
  if (arePhotosKeptOnDevice()) {
    await requireFiles();
    const id = await savePendingPhotoBlob(dataUrl, {
      ...kept,
      measurementId: photo.measurementId,
      localOnly: true,
    });
    return { offline: true, queued: false, localOnly: true, pendingPhotoId: id } satisfies KeptPhoto;
  }
  const measurementId = await measurementFor(photo);
  const pendingPhotoId = await savePendingPhotoBlob(dataUrl, { ...kept, measurementId });
  let isUploadStored = false;
  try {
    const answer = await mutateWithOutbox(
      "body.uploadPhoto",
      { pendingPhotoId, measurementId, angle, clientId, caption },
      {
        entryId: uploadOf(pendingPhotoId),
        onStored: () => {
          isUploadStored = true;
        },
      },
    );
    return isQueued(answer) ? ({ ...answer, pendingPhotoId } satisfies KeptPhoto) : answer;
  } catch (error) {
    if (!isUploadStored) {
      // The picture is stored, and its upload follows once the phone has space. After an error the user would take it
      // again, and have it twice.
      leaveWithoutUpload(pendingPhotoId);
      sendAgainSoon();
      return { offline: true, queued: false, pendingPhotoId } satisfies KeptPhoto;
    }
    if (!isPhotoStorageUnavailableError(error)) {
      await removePendingPhotoBlob(pendingPhotoId).catch(() => undefined);
      throw error;
    }
    await setPendingPhotoLocalOnly(pendingPhotoId, true);
    return {
      offline: true,
      queued: false,
      localOnly: true,
      storageUnavailable: true,
      pendingPhotoId,
    } satisfies KeptPhoto;
  }
}

/** Deletes a photo of this device. One that may have been sent already is deleted on the server too. */
async function deleteDevicePhoto(pendingPhotoId: string): Promise<void> {
  // Without its picture no upload can start any more, so the state read from here on is final.
  await removeSentPicture(pendingPhotoId);
  const entry = (await listOutbox()).find(
    ({ type, body: sent }) =>
      type === "body.uploadPhoto" && (sent as PhotoUpload).pendingPhotoId === pendingPhotoId,
  ) as OutboxEntry<PhotoUpload> | undefined;
  const id = entry?.id ?? uploadOf(pendingPhotoId);
  // Without an outbox entry, the upload may have arrived while the photo was on screen.
  const maybeSent = entry ? entry.notes?.tried : await syncedServerIdFor(id);
  if (!maybeSent) return removePendingProgressPhoto(pendingPhotoId);
  const before = entry?.notes?.knownIds;
  const upload = before && {
    measurementId: entry.body.measurementId,
    angle: entry.body.angle,
    before: before.join(" "),
  };
  await mutateWithOutbox("body.deletePhoto", { id, upload });
}

export const photoRepository = {
  uploadPhoto,
  deletePhoto: async ({ id }: { id: string }): Promise<unknown> => {
    // The data have moved to this phone since the photo was shown: this would only delete the server's copy.
    if (isLocalStorageMode()) throw new Error("The photo has moved to this phone");
    return body.deletePhoto({ id });
  },
  listDevicePhotos: listPendingProgressPhotos,
  deleteDevicePhoto,
  getDevicePhotoBlob: getPendingPhotoBlob,
  getDevicePhotoPreviews: getPendingPhotoPreviews,
};

const PROGRESS = [["body"], ["clients", "progress"]];

export const usePendingProgressPhotos = (options?: ReadOptions) =>
  useRead(queryKeys.pendingProgressPhotos, photoRepository.listDevicePhotos, {
    staleTime: 30_000,
    ...options,
  });

export const useDeletePendingProgressPhoto = (options?: WriteOptions<{ pendingPhotoId: string }, void>) =>
  useWrite(
    {
      write: ({ pendingPhotoId }: { pendingPhotoId: string }) =>
        photoRepository.deleteDevicePhoto(pendingPhotoId),
      // Its picture is gone from the device, even if the server refuses to delete its copy.
      settled: [queryKeys.pendingProgressPhotos],
      awaitsRefetch: true,
    },
    options,
  );

export const useUploadProgressPhoto = (options?: WriteOptions<NewPhoto>) =>
  useWrite(
    {
      write: photoRepository.uploadPhoto,
      // Wherever the photo went, the list of those on this device may have changed.
      settled: [queryKeys.pendingProgressPhotos],
      refresh: PROGRESS,
    },
    options,
  );

export const useDeleteProgressPhoto = (
  options?: WriteOptions<{ id: string; url: string; clientId?: string }>,
) =>
  useOptimisticWrite(
    {
      patch: (cache, { id }) => hidePhoto(cache, { id }),
      write: photoRepository.deletePhoto,
      done: (_client, _answer, { url }) => void forgetMediaUrl(url).catch(reportError),
      refresh: PROGRESS,
    },
    options,
  );
