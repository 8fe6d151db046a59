import { fromIsoDate, onDay, parseDayKey, parseTimestamp } from "@/domain/dates";
import { mergeDay } from "@/domain/day/merge-days";
import type { DailyLog } from "@/domain/day/records";
import { createValueStore } from "@/platform/value-store";
import { serially } from "../serially";
import { users } from "../server/endpoints/users";
import { NO_CONNECTION } from "../server/exchange";
import { runConcurrently } from "../server/run-concurrently";
import { noteDataHolder, noteOrigin } from "./data-origin";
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
import { requireFiles } from "./records";
import { rememberStorageMode, SERVER_MODE } from "./storage-mode";
import { fetchStorageMode, hasEnded, nextStepOfMove, noteMove, readStorageMove } from "./storage-move";
import { createStore, del, get, keys, set } from "./stores";
import { forgetServerUser } from "./user-storage-mode";

// Moves a client's data from the server to this phone. `storage-move.ts` says how far a move has got.

const store = createStore("korvane-storage-move", "v1", "SELECT key AS owner FROM $table");

const TRIES = 3;

/** Only this response contains the data. The request is idempotent: a retry gets the same data. */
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
 * Rolls back the server's mode after a refused move: an earlier try may have switched it although its response got
 * lost. Otherwise the next move to the server would replace its only copy by this phone's data, of which there are
 * none.
 */
async function keepOnServer(job: OwnedJob): Promise<void> {
  if ((await fetchStorageMode(job)) !== SERVER_MODE) await users.storageMode({ mode: "server" }, job.options);
}

/**
 * Moves a client's data to this device. `settleUnanswered` first clears up queued writes whose response got lost: those
 * that did arrive would come back with the data, as duplicates of the queued ones. If that fails, the move doesn't
 * start.
 */
export async function switchServerDataToDevice(settleUnanswered = async () => {}): Promise<void> {
  const begun = readStorageMove();
  // Bound before waiting for the mutex: another account may sign in meanwhile.
  const job = ownedJob();
  await withOutboxLock(async () => {
    job.check();
    if (hasEnded(begun, "local")) return;
    if (!readStorageMove()?.isReceived) {
      await settleUnanswered().catch((error) => {
        // When resuming a move, the server may have switched already and refuse this.
        if (!begun || !isRefusal(error)) throw error;
      });
      job.check();
      await receiveData(job);
    }
    // Before anything else: the server has handed the data over, so new logs must not go there any more.
    rememberStorageMode("local");
    await noteOrigin(job.owner, readStorageMove()?.isEmpty ? "partial" : "whole");
    job.check();
    forgetServerUser();
    noteDataHolder(job.owner, true);
    // Keeps the tombstones: the server may still have the deleted programs.
    clearUnsyncedProgramChanges({ ...unsyncedProgramChanges(), deletions: [] });
    await resumeImport(job);
    job.check();
    await pullServerProgramsOnce(job.owner);
    noteMove(job.owner, null);
  });
}

async function receiveData(job: OwnedJob): Promise<void> {
  // The server deletes what it hands over.
  await requireFiles();
  // Fails offline, before the move counts as begun.
  if (!readStorageMove()) await fetchStorageMode(job);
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
  // Stored before it is processed: by now it may be the only copy.
  if (payload) await set(job.owner, payload, store);
  // Pull the programs again: they may have been edited since the first try.
  forgetPulledServerPrograms(job.owner);
  noteMove(job.owner, { to: "local", isReceived: true, ...(!payload && { isEmpty: true }) });
  job.check();
}

/** Whether there are received data that aren't fully imported yet. */
export async function isImportLeft(): Promise<boolean> {
  const owner = getLocalDataOwner();
  return owner !== null && (await keys(store)).includes(owner);
}

/** The received data that aren't imported yet. */
export async function readImportLeft(): Promise<LocalExportFile | null> {
  const owner = getLocalDataOwner();
  return owner ? ((await get<LocalExportFile>(owner, store)) ?? null) : null;
}

/**
 * Merges the days that a former move to the server left out, and which stayed here, into the received ones of the same
 * date.
 */
async function withWhatStayed(job: OwnedJob, payload: LocalExportFile): Promise<LocalExportFile> {
  const stayed = new Map(await job.entries<DailyLog>("dailyLog"));
  const dailyLog = (payload.collections.dailyLog ?? []).map((day) => {
    const here = stayed.get(day.logDate?.slice(0, 10) ?? "");
    if (!here) return day;
    const { lifestyleMetrics, mealLogs } = mergeDay(here, day as DailyLog);
    return { ...day, lifestyleMetrics, mealLogs };
  });
  return { ...payload, collections: { ...payload.collections, dailyLog } };
}

/** The server dates a photo by its upload. What counts is the day of its check-in. */
export const onTheirDays = ({
  collections,
  photos = [],
}: Pick<LocalExportFile, "collections" | "photos">): ExportedPhoto[] => {
  const days = new Map((collections.measurement ?? []).map(({ id, date }) => [id, parseDayKey(date)]));
  return photos.map((photo) => {
    const day = photo.measurementId && days.get(photo.measurementId);
    return day
      ? { ...photo, createdAt: onDay(day, parseTimestamp(photo.createdAt) ?? fromIsoDate(day)) }
      : photo;
  });
};

/** Imports the received records, unless that is done already. */
const importRecordsLeft = (job: OwnedJob): Promise<void> =>
  serially("storage-import records", async () => {
    const payload = await get<LocalExportFile>(job.owner, store);
    if (!payload || Object.keys(payload.collections).length === 0) return;
    const whole = await withWhatStayed(job, payload);
    job.check();
    await importRecords(whole);
    await set(job.owner, { ...payload, collections: {}, photos: onTheirDays(payload) }, store);
  });

/** Imports the rest of the received data: all of them, or only photos whose download failed before. */
export const resumeImport = (job = ownedJob()): Promise<void> =>
  serially("storage-import", async () => {
    const { owner } = job;
    await importRecordsLeft(job);
    const payload = await get<LocalExportFile>(owner, store);
    if (!payload) return;
    const missing = await importPhotosLeft(job, payload);
    if (missing.length === 0) await del(owner, store);
  });

/** The number of photos that a move still has to download. */
export const photosToDownload = createValueStore(0);

/** Downloads a few photos at a time, storing after each which ones are left; returns those that failed. */
async function importPhotosLeft(job: OwnedJob, payload: LocalExportFile): Promise<ExportedPhoto[]> {
  const photos = payload.photos ?? [];
  const missing = [...photos];
  photosToDownload.set(photos.length);
  try {
    // Rejects only after all running downloads have ended, so that they can't overlap with a retry.
    await runConcurrently(photos, async (photo) => {
      job.check();
      if (await importPhoto(job, photo)) {
        missing.splice(missing.indexOf(photo), 1);
        await serially("storage-import note", () =>
          set(job.owner, { ...payload, photos: [...missing] }, store),
        );
      }
      photosToDownload.set(photosToDownload.get() - 1);
    });
  } finally {
    photosToDownload.set(0);
  }
  return missing;
}

/** Resolves when the records of a pending move to this device are imported; its photos may follow. */
export async function recordsImported(): Promise<void> {
  const isOnItsWay = () => readStorageMove()?.to === "local";
  while (isOnItsWay() && !readStorageMove()?.isReceived) await nextStepOfMove();
  if (isOnItsWay()) await importRecordsLeft(ownedJob());
}

/**
 * For a deleted account: discards its move, with the received data that aren't imported yet. They may be the only copy.
 */
export async function forgetStorageMove(): Promise<void> {
  const owner = getLocalDataOwner();
  if (!owner) return;
  noteMove(owner, null);
  noteDataHolder(owner, false);
  rememberHealthStart(owner, null);
  await del(owner, store);
}

/** After a move to this device: photos still queued for upload stay here for good. */
export async function keepWaitingPhotosHere(): Promise<void> {
  for (const { pendingPhotoId, localOnly } of await listPendingProgressPhotos())
    if (!localOnly) await setPendingPhotoLocalOnly(pendingPhotoId, true);
}

/**
 * Downloads the missing photos before a move to the server, which replaces its copy by the phone's. Throws if one that
 * still exists can't be downloaded, since it would be lost.
 */
export async function fetchLastPhotos(job: OwnedJob): Promise<void> {
  const { owner, check } = job;
  await resumeImport(job);
  const { photos = [] } = (await get<LocalExportFile>(owner, store)) ?? {};
  for (const photo of photos) if (!(await isPhotoGone(photo))) throw new Error(NO_CONNECTION);
  check();
  await del(owner, store);
}
