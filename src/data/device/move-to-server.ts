import { today } from "@/platform/today";
import { users } from "../server/endpoints/users";
import { noteKeeper, noteOrigin, readOrigin } from "./data-origin";
import { type ExportScope, exportLocalData, type LocalExportFile, normalizeExportScope } from "./export-file";
import { isGenuineNetworkError, isRefusal } from "./failure-kinds";
import { makeLogsOwn } from "./foreign-backup";
import { rememberHealthStart } from "./health-start";
import { forgetBackups } from "./known-backups";
import { fetchLastPhotos } from "./move-to-phone";
import { readServerRecords, withNewest } from "./newest-state";
import { clearOfflineSession } from "./offline-session";
import { withOutboxLock } from "./outbox";
import { type OwnedJob, ownedJob } from "./owned-job";
import { getPendingPhotoBlob, listPendingProgressPhotos } from "./pending-photos";
import { queuePhotos } from "./photos-to-server";
import { markProgramChangesUnsynced } from "./programs/mirror";
import { forgetDueOrders, programsWithDaysToCome, sendOrder } from "./programs/order";
import { forgetPulledServerPrograms } from "./programs/pull";
import type { DeviceProgram, DeviceRoutine } from "./programs/server-programs";
import {
  keepAsCopies,
  noteDaysOnTheirWay,
  pushDeviceProgramsToServer,
  removePushedPrograms,
  sendDeletions,
} from "./programs/upload";
import { COLLECTIONS, type Collection, type DeviceRecord, MIGRATABLE_COLLECTIONS } from "./records";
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

/** Whether the account is on the server by now. From then on this phone replaces nothing, wherever the data go later. */
async function isOnServer(job: OwnedJob): Promise<boolean> {
  const isThere = (await modeOnServer(job)) === SERVER_MODE;
  if (isThere) await noteOrigin(job.owner, "elsewhere").catch(() => undefined);
  return isThere;
}

/** Moves what the scope names to the server; answers how many photos still follow on their own. */
export async function switchDeviceDataToServer(
  scope?: ExportScope | null,
): Promise<{ photosToFollow: number }> {
  const begun = readStorageMove();
  // The data of whoever has asked for it: somebody else may sign in before its turn comes.
  const job = ownedJob();
  return withOutboxLock(async () => {
    job.check();
    if (hasEnded(begun, "server")) return { photosToFollow: 0 };
    const isNew = begun?.to !== "server";
    // Without a connection nothing begins.
    let isThere = await isOnServer(job);
    // A phone that still counts on its own records hasn't brought the account there.
    const isKeptHere = isLocalStorageMode();
    await fetchLastPhotos(job);
    if (isNew) rememberHealthStart(job.owner, normalizeExportScope(scope).health ? null : today());
    noteMove(job.owner, { to: "server", scope, isOwed: isNew ? isThere : begun.isOwed });
    const isOwn = ({ createdById }: DeviceProgram) => createdById === job.owner;
    let toCome: ReadonlySet<string> = new Set();
    try {
      await sendDeletions(job, isThere && isKeptHere);
      const sent = await pushDeviceProgramsToServer(job);
      // Once the account is there, somebody may choose another order in a browser.
      if (!isThere) await sendOrder(job, isOwn);
      toCome = await programsWithDaysToCome(job);
      await makeLogsOwn(job);
      // These may take minutes, and another phone may have moved the account meanwhile.
      if (sent.program + sent.routine > 0) isThere ||= await isOnServer(job);
      const isJoining = isThere || (await isPartOfAll(job, scope));
      await sendRecords(job, { scope, isJoining, isFirstTry: isNew && !isThere }).catch(async (error) => {
        if (isRefusal(error) && !isThere) await keepHere(job);
        throw error;
      });
    } catch (error) {
      forgetPulledServerPrograms(job.owner);
      if (isRefusal(error)) {
        noteMove(job.owner, null);
        // An earlier try may have left only photos. Their owner is asked about them again.
        noteKeeper(job.owner, true);
      }
      throw error;
    }
    // The days are there by now, also for whoever signs in anew before the photos have followed.
    noteKeeper(job.owner, false);
    if (!isThere) await sendOrder(job, (program) => isOwn(program) && toCome.has(program.id));
    // One that a push still owed went along, or somebody has chosen another since.
    await forgetDueOrders(job);
    const photosToFollow = normalizeExportScope(scope).photos
      ? await queuePhotos(job, { isOldestFirst: isThere && isKeptHere })
      : 0;
    const isMoreUnsent = await removePushedPrograms(job);
    job.check();
    if (isMoreUnsent) markProgramChangesUnsynced();
    forgetPulledServerPrograms(job.owner);
    await noteOrigin(job.owner, "elsewhere");
    job.check();
    noteMove(job.owner, null);
    forgetHeardUser();
    // Another phone may go on with the data, and this one then knows nothing of what a backup holds.
    forgetBackups(job.owner);
    // It says that this phone alone holds the data, and would let somebody in without the server.
    clearOfflineSession();
    return { photosToFollow };
  });
}

/**
 * The phone that has all of the data may be lost. So the server keeps what it still has, and what any other phone sends
 * joins it. Not where something is left out for a coach, who would read it there.
 */
async function isPartOfAll(job: OwnedJob, scope?: ExportScope | null): Promise<boolean> {
  if (!Object.values(normalizeExportScope(scope)).every(Boolean)) return false;
  // That a damaged file has cost something shows only when all of it is read.
  for (const name of COLLECTIONS) await job.list(name);
  for (const { pendingPhotoId } of await listPendingProgressPhotos())
    await getPendingPhotoBlob(pendingPhotoId);
  return (await readOrigin(job.owner)) !== "whole";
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

interface Sending {
  scope?: ExportScope | null;
  /** The server keeps its copy. */
  isJoining: boolean;
  /** Nothing earlier can have made the switch. */
  isFirstTry: boolean;
}

/** Sends the records, and again those that were written meanwhile, until nothing is left to send. */
async function sendRecords(job: OwnedJob, { scope, isJoining, isFirstTry }: Sending): Promise<void> {
  const exported = () => {
    job.check();
    return exportLocalData(scope, { forMove: true });
  };
  let records = await exported();
  // The mode goes first and alone: with records, it would make them replace the copy.
  if (isJoining) await users.storageMode({ mode: "server" }, job.options);
  const theirs = isJoining ? await readServerRecords(job, records) : null;
  for (let isFirst = isFirstTry && !isJoining; ; isFirst = false) {
    const payload = theirs ? withNewest(records, theirs) : records;
    await noteDaysOnTheirWay(job, newDaysIn(records.collections));
    await users.storageMode({ mode: "server", payload }, job.options).catch(async (error) => {
      if (!isFirst || !(await hasSwitched(error, job))) throw error;
    });
    job.check();
    rememberStorageMode("server");
    // Should this break off now, another phone may go on with them before it is resumed. A full one has no room for that
    // until they have left it.
    await noteOrigin(job.owner, "elsewhere").catch(() => undefined);
    // What was left out as outdated leaves the phone, too.
    await clearArrived(job, records);
    const rest = await exported();
    if (!LEAVING.some((name) => (rest.collections[name] ?? []).length > 0)) return;
    records = rest;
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
  await keepAsCopies(job, newDaysIn(collections));
}

/** Days made here in a program of the server go along. */
const newDaysIn = ({ routine = [] }: LocalExportFile["collections"]): DeviceRoutine[] =>
  (routine as DeviceRoutine[]).filter(({ local }) => local);
