import { fromIsoDate, onDay, readMoment, storedDay } from "@/domain/dates";
import type { DailyLog } from "@/domain/day/records";
import { unitedDay } from "@/domain/day/united-days";
import { fewAtOnce } from "@/platform/few-at-once";
import { serially } from "@/platform/serially";
import { createValueStore } from "@/platform/value-store";
import { users } from "../server/endpoints/users";
import { NO_CONNECTION } from "../server/exchange";
import { noteKeeper, noteOrigin } from "./data-origin";
import { getLocalDataOwner } from "./data-owner";
import {
  type ExportedPhoto,
  importPhoto,
  importRecords,
  isPhotoGone,
  type LocalExportFile,
} from "./export-file";
import { isGenuineNetworkError, isRefusal } from "./failure-kinds";
import { rememberHealthStart } from "./health-start";
import { withOutboxLock } from "./outbox";
import { type OwnedJob, ownedJob } from "./owned-job";
import { listPendingProgressPhotos, setPendingPhotoLocalOnly } from "./pending-photos";
import { clearUnsyncedProgramChanges, unsyncedProgramChanges } from "./programs/mirror";
import { forgetPulledServerPrograms, pullServerProgramsOnce } from "./programs/pull";
import { rememberStorageMode, SERVER_MODE } from "./storage-mode";
import { hasEnded, modeOnServer, nextStepOfMove, noteMove, readStorageMove } from "./storage-move";
import { createStore, del, get, keys, set } from "./stores";
import { forgetHeardUser } from "./user-storage-mode";

// Moves a client's data from the server to this phone. `storage-move.ts` says how far a move has got.

const store = createStore("korvane-storage-move", "v1", "SELECT key AS owner FROM $table");

const TRIES = 3;

/** The server hands the data over in this reply alone, and gives the same again when it is asked again. */
async function askForData(owner: string): Promise<LocalExportFile | null> {
  for (let tries = 1; ; tries++) {
    try {
      const reply = await users.storageMode({ mode: "local" }, { owner });
      return reply?.data?.payload ?? reply?.payload ?? null;
    } catch (error) {
      if (tries >= TRIES || !isGenuineNetworkError(error)) throw error;
    }
  }
}

/**
 * Lets the server keep the data after a refused move. An earlier request may have made the switch, and its answer got
 * lost: then the server would replace the only copy with this phone's at the next move, and the phone has none.
 */
async function keepOnServer(job: OwnedJob): Promise<void> {
  if ((await modeOnServer(job)) !== SERVER_MODE) await users.storageMode({ mode: "server" }, job.options);
}

/**
 * Moves a client's data to this device. What has arrived there although no answer came would come back with them, beside
 * the copy that waits here: so that is settled first, and where it can't be, nothing begins.
 */
export async function switchServerDataToDevice(settleUnanswered = async () => {}): Promise<void> {
  const begun = readStorageMove();
  // The data of whoever has asked for it: somebody else may sign in before its turn comes.
  const job = ownedJob();
  await withOutboxLock(async () => {
    job.check();
    if (hasEnded(begun, "local")) return;
    if (!readStorageMove()?.isReceived) {
      await settleUnanswered().catch((error) => {
        // A server that has switched already may not let them be read any more.
        if (!begun || !isRefusal(error)) throw error;
      });
      job.check();
      await receiveData(job);
    }
    // At once: what is logged from now on would go to a server that has given the data away.
    rememberStorageMode("local");
    await noteOrigin(job.owner, readStorageMove()?.isEmpty ? "partial" : "whole");
    job.check();
    forgetHeardUser();
    noteKeeper(job.owner, true);
    // What was deleted stays so, though the server may still have it.
    clearUnsyncedProgramChanges({ ...unsyncedProgramChanges(), deletions: [] });
    await resumeImport(job);
    job.check();
    await pullServerProgramsOnce(job.owner);
    noteMove(job.owner, null);
  });
}

async function receiveData(job: OwnedJob): Promise<void> {
  // Without a connection nothing begins.
  if (!readStorageMove()) await modeOnServer(job);
  noteMove(job.owner, { to: "local" });
  let payload: LocalExportFile | null;
  try {
    payload = await askForData(job.owner);
  } catch (error) {
    if (isRefusal(error)) {
      await keepOnServer(job);
      noteMove(job.owner, null);
    }
    throw error;
  }
  // It may be the only copy by now, so it is kept before anything is made of it.
  if (payload) await set(job.owner, payload, store);
  // The copy of the programs may be older than what was changed since the first try.
  forgetPulledServerPrograms(job.owner);
  noteMove(job.owner, { to: "local", isReceived: true, ...(!payload && { isEmpty: true }) });
  job.check();
}

/** Whether a move has brought something that the device doesn't hold yet. */
export async function isImportLeft(): Promise<boolean> {
  const owner = getLocalDataOwner();
  return owner !== null && (await keys(store)).includes(owner);
}

/** What a move has brought and the device doesn't hold yet. */
export async function readImportLeft(): Promise<LocalExportFile | null> {
  const owner = getLocalDataOwner();
  return owner ? ((await get<LocalExportFile>(owner, store)) ?? null) : null;
}

/** What was left out of a move to the server stayed here. On a day that both sides know it joins what comes back. */
async function withWhatStayed(job: OwnedJob, payload: LocalExportFile): Promise<LocalExportFile> {
  const stayed = new Map(await job.entries<DailyLog>("dailyLog"));
  const dailyLog = (payload.collections.dailyLog ?? []).map((day) => {
    const here = stayed.get(day.logDate?.slice(0, 10) ?? "");
    if (!here) return day;
    const { lifestyleMetrics, mealLogs } = unitedDay(here, day as DailyLog);
    return { ...day, lifestyleMetrics, mealLogs };
  });
  return { ...payload, collections: { ...payload.collections, dailyLog } };
}

/** The server dates a photo by its upload. What counts is the day of its check-in. */
const onTheirDays = ({ collections, photos = [] }: LocalExportFile): ExportedPhoto[] => {
  const days = new Map((collections.measurement ?? []).map(({ id, date }) => [id, storedDay(date)]));
  return photos.map((photo) => {
    const day = photo.measurementId && days.get(photo.measurementId);
    return day ? { ...photo, createdAt: onDay(day, readMoment(photo.createdAt) ?? fromIsoDate(day)) } : photo;
  });
};

/** Imports the records that a move has brought and the device doesn't hold yet. */
const importRecordsLeft = (job: OwnedJob): Promise<void> =>
  serially("storage-import records", async () => {
    const payload = await get<LocalExportFile>(job.owner, store);
    if (!payload || Object.keys(payload.collections).length === 0) return;
    const whole = await withWhatStayed(job, payload);
    job.check();
    await importRecords(whole);
    await set(job.owner, { ...payload, collections: {}, photos: onTheirDays(payload) }, store);
  });

/** Imports what a move has brought and the device doesn't hold yet: all of it, or photos that would not come. */
export const resumeImport = (job = ownedJob()): Promise<void> =>
  serially("storage-import", async () => {
    const { owner } = job;
    await importRecordsLeft(job);
    const payload = await get<LocalExportFile>(owner, store);
    if (!payload) return;
    const missing = await importPhotosLeft(job, payload);
    if (missing.length === 0) await del(owner, store);
  });

/** How many photos of a move are still on their way to this device. */
export const photosToCome = createValueStore(0);

/** Fetches a few photos at a time, and notes after each which ones are left; answers those that would not come. */
async function importPhotosLeft(job: OwnedJob, payload: LocalExportFile): Promise<ExportedPhoto[]> {
  const photos = payload.photos ?? [];
  const missing = [...photos];
  photosToCome.set(photos.length);
  try {
    // All of them have ended before somebody else begins anew.
    await fewAtOnce(photos, async (photo) => {
      job.check();
      if (await importPhoto(job, photo)) {
        missing.splice(missing.indexOf(photo), 1);
        await serially("storage-import note", () =>
          set(job.owner, { ...payload, photos: [...missing] }, store),
        );
      }
      photosToCome.set(photosToCome.get() - 1);
    });
  } finally {
    photosToCome.set(0);
  }
  return missing;
}

/** Settles when the records of a move to this device stand here; its photos may follow. */
export async function recordsImported(): Promise<void> {
  const isOnItsWay = () => readStorageMove()?.to === "local";
  while (isOnItsWay() && !readStorageMove()?.isReceived) await nextStepOfMove();
  if (isOnItsWay()) await importRecordsLeft(ownedJob());
}

/** Forgets the signed-in account's move, with what it has brought and the device doesn't hold yet. */
export async function forgetStorageMove(): Promise<void> {
  const owner = getLocalDataOwner();
  if (!owner) return;
  noteMove(owner, null);
  noteKeeper(owner, false);
  rememberHealthStart(owner, null);
  await del(owner, store);
}

/** Photos that waited for the server stay on the device when the client's data do. */
export async function keepWaitingPhotosHere(): Promise<void> {
  for (const { pendingPhotoId, localOnly } of await listPendingProgressPhotos())
    if (!localOnly) await setPendingPhotoLocalOnly(pendingPhotoId, true);
}

/**
 * The server gives up its own copy when it takes the phone's. Photos of it that never reached this phone would be lost:
 * without those that can still be had, nothing moves.
 */
export async function fetchLastPhotos(job: OwnedJob): Promise<void> {
  const { owner, check } = job;
  await resumeImport(job);
  const { photos = [] } = (await get<LocalExportFile>(owner, store)) ?? {};
  for (const photo of photos) if (!(await isPhotoGone(photo))) throw new Error(NO_CONNECTION);
  check();
  await del(owner, store);
}
