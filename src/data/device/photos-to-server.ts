import type { AllFields } from "@/domain/all-fields";
import { parseDayKey, parseTimestamp, toIsoDate } from "@/domain/dates";
import { DEFAULT_PHOTO_ANGLE } from "@/domain/day/photo-angles";
import type { Measurement } from "@/domain/day/records";
import { now } from "@/platform/clock";
import { type DayKey, today } from "@/platform/today";
import { coversDay, fetchCheckInsUntil } from "../server/fetch-until";
import { isRefusal } from "./failure-kinds";
import { enqueueOutbox, listOutbox, type OutboxEntry } from "./outbox";
import type { OwnedJob } from "./owned-job";
import {
  type ListedPhoto,
  listPendingProgressPhotos,
  type PhotoUpload,
  setPendingPhotoLocalOnly,
  uploadOf,
} from "./pending-photos";

// After a move to the server, the photos are uploaded one by one.

/** The local day on which it was taken: in UTC, an evening may belong to the next day. */
function dayOfPhoto({ createdAt }: ListedPhoto): DayKey {
  const taken = parseTimestamp(createdAt);
  return taken ? toIsoDate(taken) : today();
}

/** The check-in of each day, whether on the server or queued. */
function checkInsByDay(
  stored: readonly Measurement[],
  queue: readonly OutboxEntry[],
): Map<DayKey | null, string> {
  const waiting = queue
    .filter(({ type }) => type === "body.addMeasurement")
    .map(({ id, body }) => ({ id, date: (body as Measurement).date }));
  return new Map([...waiting, ...stored].flatMap(({ id, date }) => (id ? [[parseDayKey(date), id]] : [])));
}

/**
 * A new check-in for the photos of a day. It counts as tried, to be deduplicated if another phone with the same photos
 * has created it meanwhile.
 */
const checkInFor = (date: DayKey) => ({
  type: "body.addMeasurement" as const,
  body: { date },
  notes: { tried: true, knownIds: [] },
});

/**
 * Queues the photos for upload, each for the check-in of its day, which is created if it is missing; returns their
 * number. Another phone may be sending the same photos, newest first: with `isOldestFirst`, the two meet only once.
 */
export async function queuePhotos(
  job: OwnedJob,
  { isOldestFirst }: { isOldestFirst: boolean },
): Promise<number> {
  job.check();
  const photos = (await listPendingProgressPhotos()).filter(({ localOnly }) => localOnly);
  if (isOldestFirst) photos.reverse();
  const oldest = photos.map(dayOfPhoto).sort()[0];
  if (!oldest) return 0;
  const queue = await listOutbox();
  // The app may have been closed between queuing an upload and `setPendingPhotoLocalOnly`.
  const queued = new Set(queue.map(({ body }) => (body as { pendingPhotoId?: string }).pendingPhotoId));
  const search = { clientId: job.owner, isEnough: coversDay(oldest), since: now() };
  // Ignores a refusal: it would repeat at each try, and the move would never end. Each new check-in is deduplicated
  // when it is sent.
  const stored = await fetchCheckInsUntil(search, job.options).catch((error) => {
    if (!isRefusal(error)) throw error;
    return [];
  });
  const checkIns = checkInsByDay(stored, queue);
  for (const photo of photos) {
    job.check();
    const { pendingPhotoId, caption } = photo;
    const date = dayOfPhoto(photo);
    if (!queued.has(pendingPhotoId)) {
      const measurementId = checkIns.get(date) ?? (await enqueueOutbox(checkInFor(date))).id;
      checkIns.set(date, measurementId);
      job.check();
      // Without `clientId`, as the photos on this device are the client's own.
      const body: AllFields<PhotoUpload, "clientId"> = {
        pendingPhotoId,
        measurementId,
        angle: photo.angle || DEFAULT_PHOTO_ANGLE,
        caption: caption ?? undefined,
      };
      await enqueueOutbox({ id: uploadOf(pendingPhotoId), type: "body.uploadPhoto", body });
    }
    await setPendingPhotoLocalOnly(pendingPhotoId, false);
  }
  return photos.length;
}
