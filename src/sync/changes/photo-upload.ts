import { getLocalDataOwner } from "@/data/device/data-owner";
import { fetchable } from "@/data/device/export-file";
import { logFailure } from "@/data/device/log-failure";
import { enqueueOutbox } from "@/data/device/outbox";
import {
  checkInOfPhoto,
  getPendingPhotoUploadDataUrl,
  hasPicture,
  isSamePicture,
  listForgottenPhotos,
  type PhotoUpload,
  setPendingPhotoLocalOnly,
  uploadOf,
} from "@/data/device/pending-photos";
import { downloadAsDataUrl, isPictureRefused } from "@/data/device/photo-download";
import { serially } from "@/data/serially";
import type { RequestOptions } from "@/data/server/api";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { users } from "@/data/server/endpoints/users";
import { coversDay, fetchCheckInsUntil, hasCheckIn } from "@/data/server/fetch-until";
import { RequestError } from "@/data/server/request-error";
import type { AllFields } from "@/domain/all-fields";
import { parseDayKey } from "@/domain/dates";
import { DEFAULT_PHOTO_ANGLE } from "@/domain/day/photo-angles";
import type { Measurement, ProgressPhoto } from "@/domain/day/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { now } from "@/platform/clock";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { type DeviceReply, envelope } from "../on-device/envelope";
import { recordOfEntry } from "./record-ids";

/** Builds that keep every progress photo on the device. */
export const isProgressPhotosLocalOnly = (): boolean =>
  ["1", "true"].includes(process.env.EXPO_PUBLIC_PROGRESS_PHOTOS_LOCAL_ONLY ?? "");

/** Marks a photo as local: it isn't uploaded, and stays on this device. */
export async function keepPhotoHere({ pendingPhotoId }: PhotoUpload): Promise<DeviceReply<null>> {
  await setPendingPhotoLocalOnly(pendingPhotoId, true);
  return envelope(null);
}

async function queueMissingUploads(): Promise<void> {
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

/** Queues an upload for photos that lack one. False if the phone has no room for it. */
export const queueForgottenPhotos = (): Promise<boolean> =>
  serially("forgotten photos", queueMissingUploads).then(
    () => true,
    (error) => {
      logFailure("[outbox] photos can't be queued:", error);
      return false;
    },
  );

/**
 * Downloads a server picture. Null if that fails although the server responds: after an error instead, the photo to
 * compare would stay queued forever.
 */
async function pictureAt(url: string | undefined, options: RequestOptions): Promise<string | null> {
  const address = fetchable(url);
  if (!address) return null;
  const picture = await downloadAsDataUrl(address);
  if (picture) return picture;
  // Throws when offline, and the photo is retried later.
  await users.me(options);
  return downloadAsDataUrl(address);
}

/**
 * Whether the server returns pictures "as sent", or re-encoded ("another"). Then none is identical, and only the angle
 * can match.
 */
const FORM = "korvane.formOfServerPhotos";

/** Determined by the first upload that is answered. */
async function noteReencoding(answer: Reply<ProgressPhoto>, sent: string): Promise<void> {
  const address = readDeviceItem(FORM) === null && fetchable(unwrap(answer)?.url);
  const picture = address && (await downloadAsDataUrl(address));
  if (picture) writeDeviceItem(FORM, isSamePicture(picture, sent) ? "as sent" : "another");
}

/** A photo of the server beside one that is to be sent. */
export interface ComparedPhoto extends ProgressPhoto {
  /** Whether it is the same picture; undefined if that can't be determined. */
  isMatch?: boolean;
  /** Its picture can be downloaded on a better connection. */
  isDownloadPending?: boolean;
}

/**
 * Whether a photo may be the result of an earlier try. Throws while its picture can still be downloaded later: after a
 * wrong guess the phone would delete its only copy.
 */
export function mayBeSamePhoto({ isMatch, isDownloadPending }: ComparedPhoto): boolean {
  if (isDownloadPending) throw new RequestError("Failed to read the picture to compare", { code: "OFFLINE" });
  return isMatch !== false;
}

/** Whether the picture may be downloaded later. If none ever was, the server or the browser may block all of them. */
const isDownloadPending = async (url: string | undefined): Promise<boolean> => {
  const address = readDeviceItem(FORM) === "as sent" && fetchable(url);
  return address ? !(await isPictureRefused(address)) : false;
};

/**
 * Deduplicates uploads: the server's photos of the same angle and day, or of the check-in that this one was taken for.
 * An earlier try or another phone may have sent it. Only photos of its target check-in can stay in doubt.
 */
export async function photosLike(
  { pendingPhotoId, measurementId, angle, clientId }: PhotoUpload,
  options: RequestOptions,
  since = now(),
): Promise<ComparedPhoto[]> {
  const takenFor = (await checkInOfPhoto(pendingPhotoId)) ?? measurementId;
  const own = recordOfEntry(takenFor) ?? takenFor;
  const dayIn = (all: readonly Measurement[]) =>
    parseDayKey(all.find(({ id }) => id === measurementId)?.date);
  const isEnough = (all: readonly Measurement[]) => {
    const day = dayIn(all);
    return day !== null && coversDay(day)(all) && hasCheckIn(own)(all);
  };
  const all = await fetchCheckInsUntil({ clientId: clientId ?? options.owner, isEnough, since }, options);
  const day = dayIn(all);
  const compared: ComparedPhoto[] = [];
  for (const { id, date, photos } of all) {
    if (id !== own && id !== measurementId && (!day || parseDayKey(date) !== day)) continue;
    for (const photo of asArray(photos)) {
      if ((photo.angle ?? DEFAULT_PHOTO_ANGLE) !== angle) continue;
      const picture = await pictureAt(photo.url, options);
      const isSame = picture ? await hasPicture(pendingPhotoId, picture) : undefined;
      if (isSame) return [{ ...photo, isMatch: true }];
      const isKnown = isSame === false && readDeviceItem(FORM) !== "another";
      if (isKnown || id !== measurementId) compared.push({ ...photo, isMatch: false });
      else compared.push({ ...photo, isDownloadPending: !picture && (await isDownloadPending(photo.url)) });
    }
  }
  return compared;
}

/** Sends a photo that the device keeps until it has arrived. */
export async function uploadPhoto(photo: PhotoUpload, options: RequestOptions): Promise<unknown> {
  if (isProgressPhotosLocalOnly()) return keepPhotoHere(photo);
  const { pendingPhotoId, measurementId, angle, caption } = photo;
  const imageBase64 = await getPendingPhotoUploadDataUrl(pendingPhotoId);
  if (!imageBase64) return nothingToSend(options);
  // The check-in determines the owner.
  const fields: AllFields<PhotoUpload, "pendingPhotoId" | "clientId"> = {
    measurementId,
    angle,
    caption: caption || undefined,
  };
  const answer = await bodyRoutes.uploadPhoto({ ...fields, imageBase64 }, options);
  void noteReencoding(answer, imageBase64);
  return answer;
}

/** No picture: it was deleted, and nothing is left to send. One of another account exists, but can't be read here. */
function nothingToSend({ owner }: RequestOptions): DeviceReply<null> {
  if (owner !== getLocalDataOwner())
    throw new RequestError("This photo belongs to another account", { status: 401, code: "OTHER_ACCOUNT" });
  return envelope(null);
}
