import type { AllFields } from "@/domain/all-fields";
import { readMoment, storedDay, toIsoDate } from "@/domain/dates";
import type { Measurement } from "@/domain/day/records";
import { now } from "@/platform/clock";
import { type DayKey, today } from "@/platform/today";
import { users } from "../server/endpoints/users";
import { checkInsBack, reachesTo } from "../server/far-back";
import { noteKeeper, noteOrigin, readOrigin } from "./data-origin";
import { type ExportScope, exportLocalData, type LocalExportFile, normalizeExportScope } from "./export-file";
import { isGenuineNetworkError, isRefusal } from "./failure-kinds";
import { makeLogsOwn } from "./foreign-backup";
import { rememberHealthStart } from "./health-start";
import { forgetBackups } from "./known-backups";
import { fetchLastPhotos } from "./move-to-phone";
import { clearOfflineSession } from "./offline-session";
import { enqueueOutbox, listOutbox, type OutboxEntry, withOutboxLock } from "./outbox";
import { type OwnedJob, ownedJob } from "./owned-job";
import {
  type ListedPhoto,
  listPendingProgressPhotos,
  type PhotoUpload,
  setPendingPhotoLocalOnly,
  uploadOf,
} from "./pending-photos";
import { markProgramChangesUnsynced } from "./programs/mirror";
import { forgetPulledServerPrograms } from "./programs/pull";
import { pushDeviceProgramsToServer, removePushedPrograms } from "./programs/upload";
import { type Collection, type DeviceRecord, MIGRATABLE_COLLECTIONS } from "./records";
import { isLocalStorageMode, rememberStorageMode, SERVER_MODE } from "./storage-mode";
import { hasEnded, modeOnServer, noteMove, readStorageMove } from "./storage-move";
import { forgetHeardUser } from "./user-storage-mode";

// Moves a client's data from this phone to the server. `storage-move.ts` says how far a move has got.

/** What leaves this device for the server. Programs stay as copies. */
const LEAVING = [...MIGRATABLE_COLLECTIONS, "health"] as const satisfies readonly Collection[];

/**
 * Whether the server has switched, although its answer got lost: the user record tells. It proves that the records of
 * this request have arrived only if nothing earlier can have made the switch.
 */
const hasSwitched = async (error: unknown, job: OwnedJob): Promise<boolean> =>
  isGenuineNetworkError(error) && (await modeOnServer(job).catch(() => null)) === SERVER_MODE;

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
      await makeLogsOwn(job);
      await sendRecords(job, { scope, isFirstTry: isNew && !isOwed });
    } catch (error) {
      forgetPulledServerPrograms(job.owner);
      if (isRefusal(error)) {
        if (!isOwed) await keepHere(job);
        noteMove(job.owner, null);
      }
      throw error;
    }
    const photosToFollow = normalizeExportScope(scope).photos ? await queuePhotos() : 0;
    if (await removePushedPrograms()) markProgramChangesUnsynced();
    forgetPulledServerPrograms(job.owner);
    await noteOrigin(job.owner, "elsewhere");
    noteMove(job.owner, null);
    forgetHeardUser();
    noteKeeper(job.owner, false);
    // Another phone may go on with the data, and this one then knows nothing of what a backup holds.
    forgetBackups(job.owner);
    // It says that this phone alone holds the data, and would let somebody in without the server.
    clearOfflineSession();
    return { photosToFollow };
  });
}

/**
 * Leaves the data here after a refused move. The server may have switched before it refused them: then their owner would
 * be asked for them at every start, and get no further.
 */
async function keepHere(job: OwnedJob): Promise<void> {
  if (!isLocalStorageMode() || (await modeOnServer(job)) !== SERVER_MODE) return;
  await users.storageMode({ mode: "local" }, job.options).catch((error) => {
    // Those of a client who has a coach by now belong there.
    if (!isRefusal(error)) throw error;
  });
}

/** Sends the records, and again those that were written meanwhile, until nothing is left to send. */
async function sendRecords(
  job: OwnedJob,
  { scope, isFirstTry }: { scope?: ExportScope | null; isFirstTry: boolean },
): Promise<void> {
  let payload = await exportLocalData(scope, { forMove: true });
  let isFirst = isFirstTry;
  const isWhole = Object.values(normalizeExportScope(scope)).every(Boolean);
  if (isWhole && (await readOrigin(job.owner)) !== "whole") {
    // The phone that has all of them may be lost. So the server keeps what it still has, and what follows joins it. Not
    // where something is left out for a coach, who would read it there.
    await users.storageMode({ mode: "server" }, job.options);
    isFirst = false;
  }
  for (; ; isFirst = false) {
    await users.storageMode({ mode: "server", payload }, job.options).catch(async (error) => {
      if (!isFirst || !(await hasSwitched(error, job))) throw error;
    });
    job.check();
    rememberStorageMode("server");
    // Should this break off now, another phone may go on with them before it is resumed. A full one has no room for that
    // until they have left it.
    await noteOrigin(job.owner, "elsewhere").catch(() => undefined);
    await clearArrived(job, payload);
    const rest = await exportLocalData(scope, { forMove: true });
    if (!LEAVING.some((name) => (rest.collections[name] ?? []).length > 0)) return;
    payload = rest;
  }
}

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

/** The day on which it was taken here: by the clock of the whole world an evening may belong to the next one. */
function dayOfPhoto({ createdAt }: ListedPhoto): DayKey {
  const taken = readMoment(createdAt);
  return taken ? toIsoDate(taken) : today();
}

/** The check-in of each day, back to the given one: those that stand on the server, and those on their way there. */
async function checkInsByDay(
  { owner, options }: OwnedJob,
  queue: readonly OutboxEntry[],
  oldest: DayKey,
): Promise<Map<DayKey | null, string>> {
  const stored = await checkInsBack({ clientId: owner, isEnough: reachesTo(oldest), since: now() }, options);
  const waiting = queue
    .filter(({ type }) => type === "body.addMeasurement")
    .map(({ id, body }) => ({ id, date: (body as Measurement).date }));
  return new Map([...waiting, ...stored].flatMap(({ id, date }) => (id ? [[storedDay(date), id]] : [])));
}

/** Each photo waits in the outbox from now on, for the check-in of its day. Only where there is none, one is made. */
async function queuePhotos(): Promise<number> {
  const job = ownedJob();
  const photos = (await listPendingProgressPhotos()).filter(({ localOnly }) => localOnly);
  const oldest = photos.map(dayOfPhoto).sort()[0];
  if (!oldest) return 0;
  const queue = await listOutbox();
  const checkIns = await checkInsByDay(job, queue, oldest);
  // The app may have been closed between an upload and the note that its photo has one.
  const queued = new Set(queue.map(({ body }) => (body as { pendingPhotoId?: string }).pendingPhotoId));
  for (const photo of photos) {
    job.check();
    const { pendingPhotoId, angle, caption } = photo;
    const date = dayOfPhoto(photo);
    if (!queued.has(pendingPhotoId)) {
      const measurementId =
        checkIns.get(date) ?? (await enqueueOutbox({ type: "body.addMeasurement", body: { date } })).id;
      checkIns.set(date, measurementId);
      // Those that are kept here are one's own.
      const body: AllFields<PhotoUpload, "clientId"> = {
        pendingPhotoId,
        measurementId,
        angle: angle ?? "front",
        caption: caption ?? undefined,
      };
      await enqueueOutbox({ id: uploadOf(pendingPhotoId), type: "body.uploadPhoto", body });
    }
    await setPendingPhotoLocalOnly(pendingPhotoId, false);
  }
  return photos.length;
}
