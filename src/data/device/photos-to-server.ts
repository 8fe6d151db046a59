import type { AllFields } from "@/domain/all-fields";
import { readMoment, storedDay, toIsoDate } from "@/domain/dates";
import { DEFAULT_PHOTO_ANGLE } from "@/domain/day/photo-angles";
import type { Measurement } from "@/domain/day/records";
import { now } from "@/platform/clock";
import { type DayKey, today } from "@/platform/today";
import { checkInsBack, reachesTo } from "../server/far-back";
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

// The photos of a phone follow its records to the server one by one.

/** The day on which it was taken here: by the clock of the whole world an evening may belong to the next one. */
function dayOfPhoto({ createdAt }: ListedPhoto): DayKey {
  const taken = readMoment(createdAt);
  return taken ? toIsoDate(taken) : today();
}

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

/** One for the photos of a day. Should it have come meanwhile, from another phone with the same photos, it is taken over. */
const checkInFor = (date: DayKey) => ({
  type: "body.addMeasurement" as const,
  body: { date },
  notes: { tried: true, knownIds: [] },
});

/**
 * Each photo waits in the outbox from now on, for the check-in of its day. Only where there is none, one is made. Answers
 * how many there are. Another phone may be sending the same ones, its newest first: from the other end they meet only once.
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
  // The app may have been closed between an upload and the note that its photo has one.
  const queued = new Set(queue.map(({ body }) => (body as { pendingPhotoId?: string }).pendingPhotoId));
  const search = { clientId: job.owner, isEnough: reachesTo(oldest), since: now() };
  // What is refused would be refused at each try, and the move would never end. A new check-in looks for its day's again.
  const stored = await checkInsBack(search, job.options).catch((error) => {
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
      // Those that are kept here are one's own.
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
