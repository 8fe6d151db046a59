import { today } from "@/platform/today";
import { users } from "../server/endpoints/users";
import { noteDataHolder, noteOrigin, readOrigin } from "./data-origin";
import { type ExportScope, exportLocalData, type LocalExportFile, normalizeExportScope } from "./export-file";
import { isGenuineNetworkError, isRefusal } from "./failure-kinds";
import { convertForeignLogs } from "./foreign-backup";
import { rememberHealthStart } from "./health-start";
import { forgetBackups } from "./known-backups";
import { fetchLastPhotos } from "./move-to-phone";
import { readServerRecords, withNewest } from "./newest-state";
import { clearOfflineSession } from "./offline-session";
import { withOutboxLock } from "./outbox";
import { type OwnedJob, ownedJob } from "./owned-job";
import { getPendingPhotoBlob, listPendingProgressPhotos } from "./pending-photos";
import { queuePhotos } from "./photos-to-server";
import { clearUnsentDayOrders, programsWithUnsentDays, sendDayOrders } from "./programs/day-order";
import { markProgramChangesUnsynced } from "./programs/mirror";
import {
  moveDaysToMirror,
  pushDeviceProgramsToServer,
  removeUploadedPrograms,
  sendDeletions,
  snapshotNewDays,
} from "./programs/programs-to-server";
import { forgetPulledServerPrograms } from "./programs/pull";
import type { DeviceProgram, DeviceRoutine } from "./programs/server-programs";
import { COLLECTIONS, type Collection, type DeviceRecord, MIGRATABLE_COLLECTIONS } from "./records";
import { fetchServerCopy } from "./server-copy";
import { isLocalStorageMode, rememberStorageMode, SERVER_MODE } from "./storage-mode";
import { fetchStorageMode, hasEnded, noteMove, readStorageMove } from "./storage-move";
import { forgetServerUser } from "./user-storage-mode";

// Moves a client's data from this phone to the server. `storage-move.ts` says how far a move has got.

/** The collections that are deleted here once they have arrived. Programs stay, as the mirror. */
const LEAVING = [...MIGRATABLE_COLLECTIONS, "health"] as const satisfies readonly Collection[];

/**
 * After a lost response: whether the server has switched modes, by its user record. That proves the arrival of this
 * request's records only if no earlier request can have made the switch.
 */
const hasSwitched = async (error: unknown, job: OwnedJob): Promise<boolean> =>
  isGenuineNetworkError(error) && (await fetchStorageMode(job).catch(() => null)) === SERVER_MODE;

/**
 * Whether the account is on the server by now. If so, this is stored, and this phone's data never replace the server's,
 * wherever they move later.
 */
async function isOnServer(job: OwnedJob): Promise<boolean> {
  const isThere = (await fetchStorageMode(job)) === SERVER_MODE;
  if (isThere) await noteOrigin(job.owner, "elsewhere").catch(() => undefined);
  return isThere;
}

/** Moves the data in the scope to the server; returns the number of photos that follow separately. */
export async function switchDeviceDataToServer(
  scope?: ExportScope | null,
): Promise<{ photosToUpload: number }> {
  const begun = readStorageMove();
  // Bound before waiting for the mutex: another account may sign in meanwhile.
  const job = ownedJob();
  return withOutboxLock(async () => {
    job.check();
    if (hasEnded(begun, "server")) return { photosToUpload: 0 };
    const isNew = begun?.to !== "server";
    // Fails offline, before anything has begun.
    let isThere = await isOnServer(job);
    // If the account is there while this phone is still in device-only mode, another phone has moved it.
    const isKeptHere = isLocalStorageMode();
    await fetchLastPhotos(job);
    const isAllIncluded = Object.values(normalizeExportScope(scope)).every(Boolean);
    // A coach could read in the server's copy what the client leaves out, so that copy is replaced. Before the move
    // begins: if this fails, the client can still choose to include everything, which needs no copy.
    if (!isThere && !isAllIncluded && (await isPartOfAll(job))) {
      await fetchServerCopy(job);
      // That may have taken minutes, in which another phone may have moved the account.
      isThere = await isOnServer(job);
    }
    if (isNew) rememberHealthStart(job.owner, normalizeExportScope(scope).health ? null : today());
    noteMove(job.owner, { to: "server", scope, isOwed: isNew ? isThere : begun.isOwed });
    const isOwn = ({ createdById }: DeviceProgram) => createdById === job.owner;
    let toCome: ReadonlySet<string> = new Set();
    try {
      await sendDeletions(job, isThere && isKeptHere);
      const sent = await pushDeviceProgramsToServer(job);
      // If the account was there before, the order may have been changed in a browser since.
      if (!isThere) await sendDayOrders(job, isOwn);
      toCome = await programsWithUnsentDays(job);
      await convertForeignLogs(job);
      // The upload of programs may take minutes, in which another phone may have moved the account.
      if (sent.program + sent.routine > 0) isThere ||= await isOnServer(job);
      const isJoining = isThere || (isAllIncluded && (await isPartOfAll(job)));
      await sendRecords(job, { scope, isJoining, isFirstTry: isNew && !isThere }).catch(async (error) => {
        if (isRefusal(error) && !isThere) await keepHere(job);
        throw error;
      });
    } catch (error) {
      forgetPulledServerPrograms(job.owner);
      if (isRefusal(error)) {
        noteMove(job.owner, null);
        // An earlier try may have left only photos here. This flag makes the app ask their owner again.
        noteDataHolder(job.owner, true);
      }
      throw error;
    }
    // The records are on the server now. Clear the flag before the photos follow, so that a new sign-in reads them
    // there.
    noteDataHolder(job.owner, false);
    if (!isThere) await sendDayOrders(job, (program) => isOwn(program) && toCome.has(program.id));
    // A flag left by a failed push: the order was sent with this move, or has been changed on the server since.
    await clearUnsentDayOrders(job);
    const photosToUpload = normalizeExportScope(scope).photos
      ? await queuePhotos(job, { isOldestFirst: isThere && isKeptHere })
      : 0;
    const isMoreUnsent = await removeUploadedPrograms(job);
    job.check();
    if (isMoreUnsent) markProgramChangesUnsynced();
    forgetPulledServerPrograms(job.owner);
    await noteOrigin(job.owner, "elsewhere");
    job.check();
    noteMove(job.owner, null);
    forgetServerUser();
    // Another phone may continue with the data. Then this one can't tell any more what a backup contains.
    forgetBackups(job.owner);
    // The offline session is meant for data that exist only here, and would open the app without the server.
    clearOfflineSession();
    return { photosToUpload };
  });
}

/**
 * Whether this phone may have only a part of the data. Then the server keeps its copy, as the phone with all of them
 * may be lost, and merges the records into it.
 */
async function isPartOfAll(job: OwnedJob): Promise<boolean> {
  // Reads everything: losses by a damaged file are only noticed then.
  for (const name of COLLECTIONS) await job.list(name);
  for (const { pendingPhotoId } of await listPendingProgressPhotos())
    await getPendingPhotoBlob(pendingPhotoId);
  return (await readOrigin(job.owner)) !== "whole";
}

/**
 * Rolls back the server's mode after a refused move: it may have switched before it refused the data. Otherwise the app
 * would ask the owner about them at every start, in vain.
 */
async function keepHere(job: OwnedJob): Promise<void> {
  if (!isLocalStorageMode() || (await fetchStorageMode(job)) !== SERVER_MODE) return;
  await users.storageMode({ mode: "local" }, job.options).catch((error) => {
    // Refused for a client who has a coach by now, and whose data therefore belong on the server.
    if (!isRefusal(error)) throw error;
  });
}

interface Sending {
  scope?: ExportScope | null;
  /** The server keeps its copy and merges the records into it. */
  isJoining: boolean;
  /** No earlier request can have switched the server's mode. */
  isFirstTry: boolean;
}

/** Sends the records, then those written meanwhile, until none is left. */
async function sendRecords(job: OwnedJob, { scope, isJoining, isFirstTry }: Sending): Promise<void> {
  const exported = () => {
    job.check();
    return exportLocalData(scope, { forMove: true });
  };
  let records = await exported();
  // Switch the mode first, without records: sent along, they would replace the server's copy.
  if (isJoining) await users.storageMode({ mode: "server" }, job.options);
  const theirs = isJoining ? await readServerRecords(job, records) : null;
  for (let isFirst = isFirstTry && !isJoining; ; isFirst = false) {
    const payload = theirs ? withNewest(records, theirs) : records;
    await snapshotNewDays(job, newDaysIn(records.collections));
    await users.storageMode({ mode: "server", payload }, job.options).catch(async (error) => {
      if (!isFirst || !(await hasSwitched(error, job))) throw error;
    });
    job.check();
    rememberStorageMode("server");
    // If the move is interrupted now, another phone may continue with the data before it is resumed. A full disk may
    // reject this, but has room for it after the move.
    await noteOrigin(job.owner, "elsewhere").catch(() => undefined);
    // All `records`, not only the `payload`: those left out as outdated are deleted here, too.
    await clearArrived(job, records);
    const rest = await exported();
    if (!LEAVING.some((name) => (rest.collections[name] ?? []).length > 0)) return;
    records = rest;
  }
}

/** Deletes the records on this device that are still as they were sent. */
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
  await moveDaysToMirror(job, newDaysIn(collections));
}

/** Days created here in a server program: they are sent with the records. */
const newDaysIn = ({ routine = [] }: LocalExportFile["collections"]): DeviceRoutine[] =>
  (routine as DeviceRoutine[]).filter(({ local }) => local);
