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
import { settleUnanswered } from "../core/before-a-move";
import { inRecord } from "../core/in-reply";
import { refresh } from "../core/refresh";
import { flushOutbox } from "../core/sender";
import { useWrite, type WriteOptions } from "../core/write";
import { CLIENT_DATA } from "./client-data";
import { runDataJob, tellOutcome, textOf, whileSignedIn, wordsFor } from "./data-jobs";

interface Move {
  mode: DataStorageMode;
  scope?: ExportScope | null;
}

export type StorageSwitch = DataStorageMode | Move;

export interface StorageSwitchResult {
  mode: DataStorageMode;
  /** How many photos follow on their own. */
  photosToFollow: number;
}

/** Writes that still waited for the server are carried out where the data live now. */
async function carryOutHere({ check }: OwnedJob): Promise<void> {
  await flushOutbox({ force: true });
  await flushOutbox({ force: true, road: "photos" });
  check();
  await keepWaitingPhotosHere();
}

/** Whoever signs in meanwhile keeps their data where they are. */
async function carryOut(
  { mode, scope }: Move,
  client: QueryClient,
  job: OwnedJob,
): Promise<StorageSwitchResult> {
  job.check();
  let photosToFollow = 0;
  if (mode === "server") photosToFollow = (await switchDeviceDataToServer(scope)).photosToFollow;
  else {
    await switchServerDataToDevice(settleUnanswered);
    job.check();
    await carryOutHere(job);
  }
  job.check();
  // What was changed in programs meanwhile. Until it is there, they would be shown and edited as they were before.
  if (hasUnsyncedProgramChanges()) void pushPrograms();
  announceProgramMirrorStale();
  // Known here already, whatever becomes of the reading.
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
    // What is on screen is read anew from the other store; the rest goes.
    client.removeQueries({ queryKey, type: "inactive" });
    void client.resetQueries({ queryKey, type: "active" });
  }
  // Closed just now, the app would begin with the old place, and with programs that have other ids there.
  await saveQueryCache();
  job.check();
  if (mode === "server") {
    void flushOutbox();
    void flushOutbox({ road: "photos" });
  }
  return { mode, photosToFollow };
}

/** Ends the move that was broken off, if there is one. */
async function finish(client: QueryClient, job: OwnedJob): Promise<StorageSwitchResult | null> {
  const begun = readStorageMove();
  return begun && carryOut({ mode: begun.to, scope: begun.scope }, client, job);
}

async function begin(to: StorageSwitch, client: QueryClient, job: OwnedJob): Promise<StorageSwitchResult> {
  // Until then some of the data may be in one place and some in the other.
  const finished = await finish(client, job);
  const move = typeof to === "string" ? { mode: to } : to;
  return finished?.mode === move.mode ? finished : carryOut(move, client, job);
}

function tellFailure(error: unknown, { isAsked, wasLocal }: { isAsked: boolean; wasLocal: boolean }): void {
  if (!readStorageMove()) {
    const isUnchanged = isLocalStorageMode() === wasLocal;
    const text = wordsFor(error, isUnchanged ? "app.more.dataStorage.switchFailed" : "app.library.error");
    tellOutcome({ job: "move", severity: "error", text });
  } else if (isAsked) {
    tellOutcome({ job: "move", severity: "warning", text: textOf("app.more.dataStorage.unfinished") });
  }
}

/** Carries a move out and says how it has ended. Nobody wants to hear of each try that they haven't asked for. */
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
      const { mode, photosToFollow: count } = result;
      const text = textOf(`app.more.dataStorage.switched.${mode}`);
      const detail = count > 0 ? textOf("app.more.dataStorage.photosFollow", { count }) : undefined;
      tellOutcome({ job: "move", severity: "success", text, detail });
    }
    return result;
  } catch (error) {
    if (!isTheirs()) throw error;
    // The server may have switched all the same.
    if (!isBrowserOffline()) void client.invalidateQueries({ queryKey: queryKeys.me });
    // Photos that are here by now are shown as this phone's own: one that is deleted has to go from it, too.
    if (isLocalStorageMode() && !wasLocal) void refresh(client, [queryKeys.pendingProgressPhotos]);
    tellFailure(error, { isAsked, wasLocal });
    throw error;
  }
}

/** Moves a client's data together with the place where they live. */
export const switchStorageMode = (to: StorageSwitch, client: QueryClient): Promise<StorageSwitchResult> =>
  asJob(client, (job) => begin(to, client, job));

export const useSwitchStorageMode = (options?: WriteOptions<StorageSwitch, StorageSwitchResult>) =>
  useWrite({ write: switchStorageMode }, options);

/** Goes on with a move that was broken off, and with photos that it could not fetch. */
export async function resumeStorageMove(client: QueryClient, options?: { isAsked?: boolean }): Promise<void> {
  if (readStorageMove()) await asJob(client, (job) => finish(client, job), options);
  else if (isLocalStorageMode() && (await isImportLeft())) await runDataJob("move", resumeImport, options);
}

/** The same, because somebody has asked for it. */
export const useResumeStorageMove = (options?: WriteOptions<void, void>) =>
  useWrite({ write: (_, client) => resumeStorageMove(client) }, options);
