import { getLocalDataOwner } from "@/data/device/data-owner";
import { fetchable } from "@/data/device/export-file";
import { enqueueOutbox } from "@/data/device/outbox";
import {
  checkInOfPhoto,
  getPendingPhotoUploadDataUrl,
  isPicture,
  isSamePicture,
  listForgottenPhotos,
  type PhotoUpload,
  setPendingPhotoLocalOnly,
  uploadOf,
} from "@/data/device/pending-photos";
import { downloadAsDataUrl, isRefused } from "@/data/device/photo-download";
import type { RequestOptions } from "@/data/server/api";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { users } from "@/data/server/endpoints/users";
import { checkInsBack, hasCheckIn, reachesTo } from "@/data/server/far-back";
import { RequestError } from "@/data/server/request-error";
import type { AllFields } from "@/domain/all-fields";
import { storedDay } from "@/domain/dates";
import { DEFAULT_PHOTO_ANGLE } from "@/domain/day/photo-angles";
import type { Measurement, ProgressPhoto } from "@/domain/day/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { now } from "@/platform/clock";
import { serially } from "@/platform/serially";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { type DeviceReply, envelope } from "../device/envelope";
import { recordOfEntry } from "./arrivals";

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

/** A picture of the server. One that can't be had although the server answers is missing, or its photo would never go. */
async function pictureAt(url: string | undefined, options: RequestOptions): Promise<string | null> {
  const address = fetchable(url);
  if (!address) return null;
  const picture = await downloadAsDataUrl(address);
  if (picture) return picture;
  // Without a connection this fails, and the photo goes later.
  await users.me(options);
  return downloadAsDataUrl(address);
}

/** A server may keep pictures in another form than they were sent. Then none is the same, and only the angle tells. */
const FORM = "korvane.formOfServerPhotos";

/** The first upload that is answered shows it. */
async function noteForm(answer: Reply<ProgressPhoto>, sent: string): Promise<void> {
  const address = readDeviceItem(FORM) === null && fetchable(unwrap(answer)?.url);
  const picture = address && (await downloadAsDataUrl(address));
  if (picture) writeDeviceItem(FORM, isSamePicture(picture, sent) ? "as sent" : "another");
}

/** A photo of the server beside one that is to be sent. */
export interface ComparedPhoto extends ProgressPhoto {
  /** Whether it is the same picture; undefined where nobody can tell, though it may be. */
  isIt?: boolean;
  /** Its picture can be had on a better line. */
  isToCome?: boolean;
}

/** Whether a photo that an earlier try may have made is that one. The phone would delete its only copy on a guess. */
export function mayBeIt({ isIt, isToCome }: ComparedPhoto): boolean {
  if (isToCome) throw new Error("Failed to read the picture to compare");
  return isIt !== false;
}

/** Where no picture was ever compared, the server or the browser may keep all of them back. */
const isToCome = async (url: string | undefined): Promise<boolean> => {
  const address = readDeviceItem(FORM) === "as sent" && fetchable(url);
  return address ? !(await isRefused(address)) : false;
};

/**
 * The server's photos of the same angle and day, or of the check-in for which this one was taken. An earlier try may have
 * brought it there, or another phone that has the same photos. Those in doubt are of the check-in to which it goes.
 */
export async function photosLike(
  { pendingPhotoId, measurementId, angle, clientId }: PhotoUpload,
  options: RequestOptions,
  since = now(),
): Promise<ComparedPhoto[]> {
  const takenFor = (await checkInOfPhoto(pendingPhotoId)) ?? measurementId;
  const own = recordOfEntry(takenFor) ?? takenFor;
  const dayIn = (all: readonly Measurement[]) => storedDay(all.find(({ id }) => id === measurementId)?.date);
  const isEnough = (all: readonly Measurement[]) => {
    const day = dayIn(all);
    return day !== null && reachesTo(day)(all) && hasCheckIn(own)(all);
  };
  const all = await checkInsBack({ clientId: clientId ?? options.owner, isEnough, since }, options);
  const day = dayIn(all);
  const compared: ComparedPhoto[] = [];
  for (const { id, date, photos } of all) {
    if (id !== own && id !== measurementId && (!day || storedDay(date) !== day)) continue;
    for (const photo of asArray(photos)) {
      if ((photo.angle ?? DEFAULT_PHOTO_ANGLE) !== angle) continue;
      const picture = await pictureAt(photo.url, options);
      const isSame = picture ? await isPicture(pendingPhotoId, picture) : undefined;
      if (isSame) return [{ ...photo, isIt: true }];
      const isKnown = isSame === false && readDeviceItem(FORM) !== "another";
      if (isKnown || id !== measurementId) compared.push({ ...photo, isIt: false });
      else compared.push({ ...photo, isToCome: !picture && (await isToCome(photo.url)) });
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
  // Whose it is says the check-in.
  const told: AllFields<PhotoUpload, "pendingPhotoId" | "clientId"> = {
    measurementId,
    angle,
    caption: caption || undefined,
  };
  const answer = await bodyRoutes.uploadPhoto({ ...told, imageBase64 }, options);
  void noteForm(answer, imageBase64);
  return answer;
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
