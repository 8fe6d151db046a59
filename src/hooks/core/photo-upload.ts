import { getLocalDataOwner } from "@/data/device/data-owner";
import { enqueueOutbox } from "@/data/device/outbox";
import {
  getPendingPhotoUploadDataUrl,
  listForgottenPhotos,
  type PhotoUpload,
  setPendingPhotoLocalOnly,
  uploadOf,
} from "@/data/device/pending-photos";
import type { RequestOptions } from "@/data/server/api";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { RequestError } from "@/data/server/request-error";
import type { AllFields } from "@/domain/all-fields";
import { DEFAULT_PHOTO_ANGLE } from "@/domain/day/photo-angles";
import { serially } from "@/platform/serially";
import { type DeviceReply, envelope } from "../device/envelope";

/** Builds that keep every progress photo on the device. */
export const isProgressPhotosLocalOnly = (): boolean =>
  ["1", "true"].includes(process.env.EXPO_PUBLIC_PROGRESS_PHOTOS_LOCAL_ONLY ?? "");

/** The photo stops waiting for its upload and stays on this device. */
export async function keepPhotoHere({ pendingPhotoId }: PhotoUpload): Promise<DeviceReply<null>> {
  await setPendingPhotoLocalOnly(pendingPhotoId, true);
  return envelope(null);
}

async function giveUploads(): Promise<void> {
  for (const { pendingPhotoId, measurementId, angle, clientId, caption } of await listForgottenPhotos()) {
    if (!measurementId) continue;
    const body: AllFields<PhotoUpload> = {
      pendingPhotoId,
      measurementId,
      angle: angle ?? DEFAULT_PHOTO_ANGLE,
      clientId: clientId || undefined,
      caption: caption || undefined,
    };
    await enqueueOutbox({ id: uploadOf(pendingPhotoId), type: "body.uploadPhoto", body });
  }
}

/** Gives an upload to the photos that are kept here without one. False while the phone has no room for it. */
export const queueForgottenPhotos = (): Promise<boolean> =>
  serially("forgotten photos", giveUploads).then(
    () => true,
    () => false,
  );

/** Sends a photo that the device keeps until it has arrived. */
export async function uploadPhoto(photo: PhotoUpload, options: RequestOptions): Promise<unknown> {
  if (isProgressPhotosLocalOnly()) return keepPhotoHere(photo);
  const { pendingPhotoId, measurementId, angle, caption } = photo;
  const imageBase64 = await getPendingPhotoUploadDataUrl(pendingPhotoId);
  if (!imageBase64) return nothingToSend(options);
  // Whose it is says the check-in.
  const told: AllFields<PhotoUpload, "pendingPhotoId" | "clientId"> = {
    measurementId,
    angle,
    caption: caption || undefined,
  };
  return bodyRoutes.uploadPhoto({ ...told, imageBase64 }, options);
}

/**
 * No picture: its owner has deleted it, and nothing is left to send. Another account's picture is there, but can't be
 * read from here.
 */
function nothingToSend({ owner }: RequestOptions): DeviceReply<null> {
  if (owner !== getLocalDataOwner())
    throw new RequestError("This photo belongs to another account", { status: 401, code: "OTHER_ACCOUNT" });
  return envelope(null);
}
