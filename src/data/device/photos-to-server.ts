import type { AllFields } from "@/domain/all-fields";
import { readMoment, storedDay, toIsoDate } from "@/domain/dates";
import { DEFAULT_PHOTO_ANGLE } from "@/domain/day/photo-angles";
import type { Measurement } from "@/domain/day/records";
import { asArray } from "@/domain/replies";
import { now } from "@/platform/clock";
import { fewAtOnce } from "@/platform/few-at-once";
import { type DayKey, today } from "@/platform/today";
import { checkInsBack, hasCheckIn, reachesTo } from "../server/far-back";
import { fetchable } from "./export-file";
import { enqueueOutbox, listOutbox, type OutboxEntry } from "./outbox";
import type { OwnedJob } from "./owned-job";
import {
  isPicture,
  type ListedPhoto,
  listPendingProgressPhotos,
  type PhotoUpload,
  removePendingProgressPhoto,
  setPendingPhotoLocalOnly,
  uploadOf,
} from "./pending-photos";
import { downloadAsDataUrl } from "./photo-download";
import { modeOnServer } from "./storage-move";

// The photos of a phone follow its records to the server one by one.

/** The day on which it was taken here: by the clock of the whole world an evening may belong to the next one. */
function dayOfPhoto({ createdAt }: ListedPhoto): DayKey {
  const taken = readMoment(createdAt);
  return taken ? toIsoDate(taken) : today();
}

const angleOf = ({ angle }: { angle?: string | null }): string => angle || DEFAULT_PHOTO_ANGLE;

/** The check-in of each day: those that stand on the server, and those on their way there. */
function checkInsByDay(
  stored: readonly Measurement[],
  queue: readonly OutboxEntry[],
): Map<DayKey | null, string> {
  const waiting = queue
    .filter(({ type }) => type === "body.addMeasurement")
    .map(({ id, body }) => ({ id, date: (body as Measurement).date }));
  return new Map([...waiting, ...stored].flatMap(({ id, date }) => (id ? [[storedDay(date), id]] : [])));
}

/** A picture of the server. One that can't be had although the server answers is missing, or a move would never end. */
async function pictureAt(address: string, job: OwnedJob): Promise<string | null> {
  const picture = await downloadAsDataUrl(address);
  if (picture) return picture;
  // Without a connection this fails, and the move goes on later.
  await modeOnServer(job);
  return downloadAsDataUrl(address);
}

/**
 * Another phone may have sent the same photos from a backup. Those that the server has at the same angle, of the same
 * check-in or day, go from here as after an upload. Answers the others.
 */
async function withoutArrived(
  job: OwnedJob,
  photos: readonly ListedPhoto[],
  stored: readonly Measurement[],
): Promise<ListedPhoto[]> {
  const left = new Set(photos);
  // Read once: a year of photos is compared with a year of others.
  const days = new Map(photos.map((photo) => [photo, dayOfPhoto(photo)]));
  const there = stored.flatMap((checkIn) =>
    asArray(checkIn.photos).flatMap((photo) => {
      const isAlike = (ours: ListedPhoto) =>
        angleOf(ours) === angleOf(photo) &&
        (ours.measurementId === checkIn.id || days.get(ours) === storedDay(checkIn.date));
      const address = fetchable(photo.url);
      const alike = photos.filter(isAlike);
      return address && alike.length > 0 ? [{ address, alike }] : [];
    }),
  );
  await fewAtOnce(there, async ({ address, alike }) => {
    const picture = alike.some((photo) => left.has(photo)) ? await pictureAt(address, job) : null;
    if (!picture) return;
    for (const photo of alike) {
      if (!left.has(photo) || !(await isPicture(photo.pendingPhotoId, picture))) continue;
      job.check();
      left.delete(photo);
      await removePendingProgressPhoto(photo.pendingPhotoId);
    }
  });
  return [...left];
}

/**
 * Each photo waits in the outbox from now on, for the check-in of its day. Only where there is none, one is made. Answers
 * how many there are; where the server keeps its copy, those that it has already don't count.
 */
export async function queuePhotos(job: OwnedJob, { isJoining }: { isJoining: boolean }): Promise<number> {
  job.check();
  const all = (await listPendingProgressPhotos()).filter(({ localOnly }) => localOnly);
  const oldest = all.map(dayOfPhoto).sort()[0];
  if (!oldest) return 0;
  const queue = await listOutbox();
  // The app may have been closed between an upload and the note that its photo has one.
  const queued = new Set(queue.map(({ body }) => (body as { pendingPhotoId?: string }).pendingPhotoId));
  // A check-in may be older than its photo.
  const named = all.flatMap(({ measurementId }) => (isJoining && measurementId) || []);
  const isEnough = (list: readonly Measurement[]) =>
    reachesTo(oldest)(list) && named.every((id) => hasCheckIn(id)(list));
  const stored = await checkInsBack({ clientId: job.owner, isEnough, since: now() }, job.options);
  const photos = isJoining ? await withoutArrived(job, all, stored) : all;
  const checkIns = checkInsByDay(stored, queue);
  for (const photo of photos) {
    job.check();
    const { pendingPhotoId, caption } = photo;
    const date = dayOfPhoto(photo);
    if (!queued.has(pendingPhotoId)) {
      const measurementId =
        checkIns.get(date) ?? (await enqueueOutbox({ type: "body.addMeasurement", body: { date } })).id;
      checkIns.set(date, measurementId);
      job.check();
      // Those that are kept here are one's own.
      const body: AllFields<PhotoUpload, "clientId"> = {
        pendingPhotoId,
        measurementId,
        angle: angleOf(photo),
        caption: caption ?? undefined,
      };
      await enqueueOutbox({ id: uploadOf(pendingPhotoId), type: "body.uploadPhoto", body });
    }
    await setPendingPhotoLocalOnly(pendingPhotoId, false);
  }
  return photos.length;
}
