import { readMoment, toIsoDate } from "@/domain/dates";
import type { DailyLog } from "@/domain/day/records";
import { unitedDay } from "@/domain/day/united-days";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { serially } from "@/platform/serially";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { today } from "@/platform/today";
import { createValueStore } from "@/platform/value-store";
import { users } from "../server/endpoints/users";
import { NO_CONNECTION } from "../server/exchange";
import { getLocalDataOwner } from "./data-owner";
import {
  type ExportedPhoto,
  type ExportScope,
  exportLocalData,
  importPhoto,
  importRecords,
  isPhotoGone,
  type LocalExportFile,
  normalizeExportScope,
} from "./export-file";
import { isGenuineNetworkError, isRefusal } from "./failure-kinds";
import { rememberHealthStart } from "./health-start";
import { forgetBackups } from "./known-backups";
import { clearOfflineSession } from "./offline-session";
import { enqueueOutbox, withOutboxLock } from "./outbox";
import { type OwnedJob, ownedJob } from "./owned-job";
import { listPendingProgressPhotos, setPendingPhotoLocalOnly } from "./pending-photos";
import { clearUnsyncedProgramChanges, markProgramChangesUnsynced } from "./programs/mirror";
import { forgetPulledServerPrograms, pullServerProgramsOnce } from "./programs/pull";
import { pushDeviceProgramsToServer, removePushedPrograms } from "./programs/upload";
import {
  type Collection,
  type DeviceRecord,
  forgetDeletions,
  hasDeletions,
  MIGRATABLE_COLLECTIONS,
} from "./records";
import { type DataStorageMode, isLocalStorageMode, rememberStorageMode, SERVER_MODE } from "./storage-mode";
import { createStore, del, get, keys, set } from "./stores";
import { forgetHeardUser, heardUser, isKeeper, noteKeeper } from "./user-storage-mode";

// Moves a client's data between device and server. The app may be closed and the connection break at any step; a
// note says how far it has got, and nothing is deleted before it has demonstrably arrived.

export interface StorageMove {
  to: DataStorageMode;
  scope?: ExportScope | null;
  /** Another phone had moved the account to the server before. */
  isOwed?: boolean;
  /** What moves to the device is stored here already. Asked again, the server would give all of it once more. */
  isReceived?: boolean;
}

const NOTE = "korvane.storageMove.";
/** What leaves this device for the server. Programs stay as copies. */
const LEAVING = [...MIGRATABLE_COLLECTIONS, "health"] as const satisfies readonly Collection[];
const store = createStore("korvane-storage-move", "v1", "SELECT key AS owner FROM $table");

/** The move that the signed-in account has begun and not ended; while there is one, nobody else sets the mode. */
export function readStorageMove(owner = getLocalDataOwner()): StorageMove | null {
  try {
    return owner ? JSON.parse(readDeviceItem(NOTE + owner) ?? "null") : null;
  } catch {
    return null;
  }
}

/** Whoever reads what a move is about to bring. */
const awaiting: (() => void)[] = [];

function noteMove(owner: string, move: StorageMove | null): void {
  writeDeviceItem(NOTE + owner, move && JSON.stringify(move));
  for (const goOn of awaiting.splice(0)) goOn();
}

/** Whether a client's data live on this phone, as far as it knows itself. */
export const isKeptHere = ({ id, role }: CurrentUser): boolean =>
  role === "client" && id === getLocalDataOwner() && isLocalStorageMode() && isKeeper(id);

/** Whether this phone keeps the records of an account that another phone has moved to the server. */
export function isMoveOwed(user: CurrentUser): boolean {
  if (!isKeptHere(user)) return false;
  const move = readStorageMove();
  const now = heardUser.get();
  return move ? move.isOwed === true : now?.id === user.id && now?.dataStorageMode === SERVER_MODE;
}

/** Where the server says that the data live. Without a connection it fails. */
async function modeOnServer({ options, check }: OwnedJob): Promise<CurrentUser["dataStorageMode"]> {
  const me = unwrap(await users.me(options));
  check();
  return me?.dataStorageMode;
}

/**
 * Whether the server has switched, although its answer got lost: the user record tells. It proves that the records of
 * this request have arrived only if nothing earlier can have made the switch.
 */
const hasSwitched = async (error: unknown, job: OwnedJob): Promise<boolean> =>
  isGenuineNetworkError(error) && (await modeOnServer(job).catch(() => null)) === SERVER_MODE;

/** Whether a move that was to be resumed has ended while its turn was awaited. */
const hasEnded = (begun: StorageMove | null, to: DataStorageMode): boolean =>
  begun?.to === to && readStorageMove() === null;

/** Moves what the scope names to the server; answers how many photos still follow on their own. */
export function switchDeviceDataToServer(scope?: ExportScope | null): Promise<{ photosToFollow: number }> {
  const begun = readStorageMove();
  return withOutboxLock(async () => {
    if (hasEnded(begun, "server")) return { photosToFollow: 0 };
    const job = ownedJob();
    const isNew = begun?.to !== "server";
    // Without a connection nothing begins.
    const isOwed = isNew ? (await modeOnServer(job)) === SERVER_MODE : begun.isOwed;
    await fetchLastPhotos(job);
    if (isNew) rememberHealthStart(job.owner, normalizeExportScope(scope).health ? null : today());
    noteMove(job.owner, { to: "server", scope, isOwed });
    try {
      await pushDeviceProgramsToServer();
      await sendRecords(job, { scope, isFirstTry: isNew && !isOwed });
    } catch (error) {
      forgetPulledServerPrograms(job.owner);
      if (isRefusal(error)) noteMove(job.owner, null);
      throw error;
    }
    const photosToFollow = normalizeExportScope(scope).photos ? await queuePhotos() : 0;
    if (await removePushedPrograms()) markProgramChangesUnsynced();
    forgetPulledServerPrograms(job.owner);
    noteMove(job.owner, null);
    forgetHeardUser();
    noteKeeper(job.owner, false);
    await forgetDeletions(job.owner);
    // Another phone may go on with the data, and this one then knows nothing of what a backup holds.
    forgetBackups(job.owner);
    // It says that this phone alone holds the data, and would let somebody in without the server.
    clearOfflineSession();
    return { photosToFollow };
  });
}

/**
 * The server gives up its own copy when it takes the phone's. Photos of it that never reached this phone would be lost:
 * without those that can still be had, nothing moves.
 */
async function fetchLastPhotos({ owner, check }: OwnedJob): Promise<void> {
  await resumeImport();
  const { photos = [] } = (await get<LocalExportFile>(owner, store)) ?? {};
  for (const photo of photos) if (!(await isPhotoGone(photo))) throw new Error(NO_CONNECTION);
  check();
  await del(owner, store);
}

/** Sends the records, and again those that were written meanwhile, until nothing is left to send. */
async function sendRecords(
  job: OwnedJob,
  { scope, isFirstTry }: { scope?: ExportScope | null; isFirstTry: boolean },
): Promise<void> {
  let payload = await exportLocalData(scope, { forMove: true });
  let isFirst = isFirstTry;
  const isWhole = Object.values(normalizeExportScope(scope)).every(Boolean);
  if (isWhole && !(await holdsLogs(payload)) && !(await hasDeletions(job.owner))) {
    // It is a new phone, and the one that held them may be lost. So the server keeps what it still has, and what follows joins it.
    await users.storageMode({ mode: "server" }, job.options);
    isFirst = false;
  }
  for (; ; isFirst = false) {
    await users.storageMode({ mode: "server", payload }, job.options).catch(async (error) => {
      if (!isFirst || !(await hasSwitched(error, job))) throw error;
    });
    job.check();
    rememberStorageMode("server");
    await clearArrived(job, payload);
    const rest = await exportLocalData(scope, { forMove: true });
    if (!LEAVING.some((name) => (rest.collections[name] ?? []).length > 0)) return;
    payload = rest;
  }
}

const holdsLogs = async ({ collections }: LocalExportFile): Promise<boolean> =>
  MIGRATABLE_COLLECTIONS.some((name) => (collections[name] ?? []).length > 0) ||
  (await listPendingProgressPhotos()).length > 0;

/** Deletes the records that are still as they were sent. */
async function clearArrived(job: OwnedJob, { collections }: LocalExportFile): Promise<void> {
  const isIn = (name: Collection) => {
    const sent = new Set((collections[name] ?? []).map((record) => JSON.stringify(record)));
    return (record: DeviceRecord) => sent.has(JSON.stringify(record));
  };
  for (const name of LEAVING) {
    const hasArrived = isIn(name);
    const arrived = (await job.entries(name)).filter(([, record]) => hasArrived(record));
    await job.removeAll(
      name,
      arrived.map(([key]) => key),
    );
  }
  // A day made here in a program of the server went along. From now on this is a copy of it.
  const hasArrived = isIn("routine");
  for (const [key, day] of await job.entries("routine"))
    if (day.local && hasArrived(day)) await job.put("routine", key, { ...day, local: undefined });
}

/** Each photo waits in the outbox from now on, behind a measurement of its day. */
async function queuePhotos(): Promise<number> {
  const { check } = ownedJob();
  const measurements = new Map<string, string>();
  let count = 0;
  for (const { pendingPhotoId, angle, createdAt, localOnly } of await listPendingProgressPhotos()) {
    if (!localOnly) continue;
    check();
    // The day on which it was taken here: by the clock of the whole world an evening may belong to the next one.
    const taken = readMoment(createdAt);
    const date = taken ? toIsoDate(taken) : today();
    const measurementId =
      measurements.get(date) ?? (await enqueueOutbox({ type: "body.addMeasurement", body: { date } })).id;
    measurements.set(date, measurementId);
    await enqueueOutbox({
      type: "body.uploadPhoto",
      body: { pendingPhotoId, measurementId, angle: angle ?? "front" },
    });
    await setPendingPhotoLocalOnly(pendingPhotoId, false);
    count += 1;
  }
  return count;
}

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
 * An earlier request may have made the switch, and its answer got lost. Left so, the server would give up the only copy
 * at the next move, for what this phone doesn't have.
 */
async function keepOnServer(job: OwnedJob): Promise<void> {
  if ((await modeOnServer(job)) !== SERVER_MODE) await users.storageMode({ mode: "server" }, job.options);
}

/**
 * Moves a client's data to this device. What has arrived there although no answer came would come back with them, beside
 * the copy that waits here: so that is settled first, and where it can't be, nothing begins.
 */
export function switchServerDataToDevice(settleUnanswered = async () => {}): Promise<void> {
  const begun = readStorageMove();
  return withOutboxLock(async () => {
    if (hasEnded(begun, "local")) return;
    const job = ownedJob();
    if (!readStorageMove()?.isReceived) {
      await settleUnanswered().catch((error) => {
        // A server that has switched already may not let them be read any more.
        if (!begun || !isRefusal(error)) throw error;
      });
      await receiveData(job);
    }
    rememberStorageMode("local");
    forgetHeardUser();
    noteKeeper(job.owner, true);
    clearUnsyncedProgramChanges();
    await resumeImport();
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
  noteMove(job.owner, { to: "local", isReceived: true });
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

/** Imports the records that a move has brought and the device doesn't hold yet. */
const importRecordsLeft = (): Promise<void> =>
  serially("storage-import records", async () => {
    const job = ownedJob();
    const payload = await get<LocalExportFile>(job.owner, store);
    if (!payload || Object.keys(payload.collections).length === 0) return;
    await importRecords(await withWhatStayed(job, payload));
    await set(job.owner, { ...payload, collections: {} }, store);
  });

/** Imports what a move has brought and the device doesn't hold yet: all of it, or photos that would not come. */
export const resumeImport = (): Promise<void> =>
  serially("storage-import", async () => {
    const job = ownedJob();
    const { owner } = job;
    await importRecordsLeft();
    const payload = await get<LocalExportFile>(owner, store);
    if (!payload) return;
    const missing = await importPhotosLeft(job, payload);
    if (missing.length === 0) await del(owner, store);
  });

const PHOTOS_AT_ONCE = 4;

/** How many photos of a move are still on their way to this device. */
export const photosToCome = createValueStore(0);

/** Fetches a few photos at a time, and notes after each which ones are left; answers those that would not come. */
async function importPhotosLeft(job: OwnedJob, payload: LocalExportFile): Promise<ExportedPhoto[]> {
  const missing = [...(payload.photos ?? [])];
  const waiting = [...missing];
  const fetchNext = async (): Promise<void> => {
    for (let photo = waiting.shift(); photo; photo = waiting.shift()) {
      job.check();
      if (await importPhoto(job, photo)) {
        missing.splice(missing.indexOf(photo), 1);
        await serially("storage-import note", () =>
          set(job.owner, { ...payload, photos: [...missing] }, store),
        );
      }
      photosToCome.set(photosToCome.get() - 1);
    }
  };
  photosToCome.set(waiting.length);
  // All of them have ended before somebody else begins anew.
  const ends = await Promise.allSettled(Array.from({ length: PHOTOS_AT_ONCE }, fetchNext));
  photosToCome.set(0);
  for (const end of ends) if (end.status === "rejected") throw end.reason;
  return missing;
}

/** Settles when the records of a move to this device stand here; its photos may follow. */
export async function recordsImported(): Promise<void> {
  const isOnItsWay = () => readStorageMove()?.to === "local";
  while (isOnItsWay() && !readStorageMove()?.isReceived) await new Promise<void>((go) => awaiting.push(go));
  if (isOnItsWay()) await importRecordsLeft();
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
