import type { QueryClient } from "@tanstack/react-query";
import type { ExportScope } from "@/data/device/export-file";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import {
  isImportLeft,
  keepWaitingPhotosHere,
  resumeImport,
  switchServerDataToDevice,
} from "@/data/device/move-to-phone";
import { switchDeviceDataToServer } from "@/data/device/move-to-server";
import { type OwnedJob, ownedJob } from "@/data/device/owned-job";
import {
  announceProgramMirrorStale,
  hasUnsyncedProgramChanges,
  pushPrograms,
} from "@/data/device/programs/mirror";
import { type DataStorageMode, isLocalStorageMode } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { queryKeys } from "@/data/server/query-keys";
import { saveQueryCache } from "@/data/server/query-persister";
import type { CurrentUser } from "@/domain/records";
import { inRecord } from "@/sync/cache/in-reply";
import { refresh } from "@/sync/cache/refresh";
import { CLIENT_DATA } from "@/sync/sending/moved-data";
import { flushOutbox } from "@/sync/sending/sender";
import { settleUnanswered } from "@/sync/sending/settle-unanswered";
import { useWrite, type WriteOptions } from "../core/write";
import { dataJobErrorText, runDataJob, tellOutcome, translateNow, whileSignedIn } from "./data-jobs";

interface Move {
  mode: DataStorageMode;
  scope?: ExportScope | null;
}

export type StorageSwitch = DataStorageMode | Move;

export interface StorageSwitchResult {
  mode: DataStorageMode;
  /** How many photos are uploaded afterwards, in the background. */
  photosToUpload: number;
}

/** Performs the queued writes on this device, where the data are now. */
async function performQueuedWrites({ check }: OwnedJob): Promise<void> {
  await flushOutbox({ force: true });
  await flushOutbox({ force: true, lane: "photos" });
  check();
  await keepWaitingPhotosHere();
}

/** Runs a move. Stops if another account signs in meanwhile, whose data stay where they are. */
async function runMove(
  { mode, scope }: Move,
  client: QueryClient,
  job: OwnedJob,
): Promise<StorageSwitchResult> {
  job.check();
  let photosToUpload = 0;
  if (mode === "server") photosToUpload = (await switchDeviceDataToServer(scope)).photosToUpload;
  else {
    await switchServerDataToDevice(settleUnanswered);
    job.check();
    await performQueuedWrites(job);
  }
  job.check();
  // Pushes the edits made to programs during the move. Without a push, programs would be shown and edited as the server
  // has them.
  if (hasUnsyncedProgramChanges()) void pushPrograms();
  announceProgramMirrorStale();
  // Updated here already, in case the refetch fails.
  client.setQueryData(
    queryKeys.me,
    inRecord((user: CurrentUser) => ({
      ...user,
      dataStorageMode: mode,
      mustMoveToServer: user.mustMoveToServer && mode !== "server",
    })),
  );
  await client.invalidateQueries({ queryKey: queryKeys.me });
  job.check();
  for (const queryKey of CLIENT_DATA) {
    // Queries on screen are refetched from the new place, all others are removed.
    client.removeQueries({ queryKey, type: "inactive" });
    void client.resetQueries({ queryKey, type: "active" });
  }
  // If the app were closed now, it would start with the former mode, and with outdated ids of programs.
  await saveQueryCache();
  job.check();
  if (mode === "server") {
    void flushOutbox();
    void flushOutbox({ lane: "photos" });
  }
  return { mode, photosToUpload };
}

/** Completes an interrupted move, if there is one. */
async function finish(client: QueryClient, job: OwnedJob): Promise<StorageSwitchResult | null> {
  const begun = readStorageMove();
  return begun && runMove({ mode: begun.to, scope: begun.scope }, client, job);
}

async function begin(to: StorageSwitch, client: QueryClient, job: OwnedJob): Promise<StorageSwitchResult> {
  // Until then the data may be split between both places.
  const finished = await finish(client, job);
  const move = typeof to === "string" ? { mode: to } : to;
  return finished?.mode === move.mode ? finished : runMove(move, client, job);
}

function tellFailure(error: unknown, { isAsked, wasLocal }: { isAsked: boolean; wasLocal: boolean }): void {
  if (!readStorageMove()) {
    const isUnchanged = isLocalStorageMode() === wasLocal;
    const text = dataJobErrorText(
      error,
      isUnchanged ? "app.more.dataStorage.switchFailed" : "app.library.error",
    );
    tellOutcome({ job: "move", severity: "error", text });
  } else if (isAsked) {
    tellOutcome({ job: "move", severity: "warning", text: translateNow("app.more.dataStorage.unfinished") });
  }
}

/** Runs a move and reports its outcome. For an automatic retry, being interrupted again isn't reported. */
async function asJob<Result extends StorageSwitchResult | null>(
  client: QueryClient,
  work: (job: OwnedJob) => Promise<Result>,
  { isAsked = true }: { isAsked?: boolean } = {},
): Promise<Result> {
  const wasLocal = isLocalStorageMode();
  const isTheirs = whileSignedIn();
  const job = ownedJob();
  try {
    const result = await runDataJob("move", () => work(job), { isAsked });
    if (result && isTheirs()) {
      const { mode, photosToUpload: count } = result;
      const text = translateNow(`app.more.dataStorage.switched.${mode}`);
      const detail = count > 0 ? translateNow("app.more.dataStorage.photosFollow", { count }) : undefined;
      tellOutcome({ job: "move", severity: "success", text, detail });
    }
    return result;
  } catch (error) {
    if (!isTheirs()) throw error;
    // The server may have switched all the same.
    if (!isBrowserOffline()) void client.invalidateQueries({ queryKey: queryKeys.me });
    // Photos that have been moved are shown as this phone's own: deleting one has to delete it here, too.
    if (isLocalStorageMode() && !wasLocal) void refresh(client, [queryKeys.pendingProgressPhotos]);
    tellFailure(error, { isAsked, wasLocal });
    throw error;
  }
}

/** Changes the storage mode and moves the client's data. */
export const switchStorageMode = (to: StorageSwitch, client: QueryClient): Promise<StorageSwitchResult> =>
  asJob(client, (job) => begin(to, client, job));

export const useSwitchStorageMode = (options?: WriteOptions<StorageSwitch, StorageSwitchResult>) =>
  useWrite({ write: switchStorageMode }, options);

/** Resumes an interrupted move, or the download of photos that it couldn't fetch. */
export async function resumeStorageMove(client: QueryClient, options?: { isAsked?: boolean }): Promise<void> {
  if (readStorageMove()) await asJob(client, (job) => finish(client, job), options);
  else if (isLocalStorageMode() && (await isImportLeft())) await runDataJob("move", resumeImport, options);
}

/** The same at the user's request. */
export const useResumeStorageMove = (options?: WriteOptions<void, void>) =>
  useWrite({ write: (_, client) => resumeStorageMove(client) }, options);
