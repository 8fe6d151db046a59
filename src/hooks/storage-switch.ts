import type { QueryClient } from "@tanstack/react-query";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { clearLocalData, type ExportScope } from "@/data/device/export-file";
import { clearUserFoodCacheMeta } from "@/data/device/food-cache";
import { clearOutbox } from "@/data/device/outbox";
import { announceProgramMirrorStale } from "@/data/device/program-mirror";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import {
  forgetStorageMove,
  keepWaitingPhotosHere,
  readStorageMove,
  resumeImport,
  switchDeviceDataToServer,
  switchServerDataToDevice,
} from "@/data/device/storage-move";
import { clearActiveTrainingPreferences } from "@/data/device/training-choices";
import { clearWorkoutDraftsOf } from "@/data/device/workout-drafts";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { inRecord } from "./core/in-reply";
import { flushOutbox } from "./core/sender";
import { useWrite, type WriteOptions } from "./core/write";
import { forgetStoredPreferences } from "./day/day-metric-preferences";

export type StorageSwitch = "server" | "local" | { mode: "server" | "local"; scope?: ExportScope };

export interface StorageSwitchResult {
  /** How many photos follow on their own. */
  photosToFollow: number;
}

const OTHER_STORE = ["daily-logs", "body", "workout-logs", "nutrition", "programs", "routines"];

/** Writes that still waited for the server are carried out where the data live now. */
async function carryOutHere(): Promise<void> {
  await flushOutbox({ force: true });
  await flushOutbox({ force: true, road: "photos" });
  await keepWaitingPhotosHere();
}

async function move(to: StorageSwitch, client: QueryClient): Promise<StorageSwitchResult> {
  const { mode, scope } = typeof to === "string" ? { mode: to, scope: undefined } : to;
  let photosToFollow = 0;
  if (mode === "server") photosToFollow = (await switchDeviceDataToServer(scope)).photosToFollow;
  else {
    await switchServerDataToDevice();
    await carryOutHere();
  }
  announceProgramMirrorStale();
  // Known here already, whatever becomes of the reading.
  client.setQueryData(
    queryKeys.me,
    inRecord((user: CurrentUser) => ({ ...user, dataStorageMode: mode })),
  );
  await client.invalidateQueries({ queryKey: queryKeys.me });
  for (const resource of OTHER_STORE) {
    // What is on screen is read anew from the other store; the rest goes.
    client.removeQueries({ queryKey: [resource], type: "inactive" });
    void client.resetQueries({ queryKey: [resource], type: "active" });
  }
  if (mode === "server") {
    void flushOutbox();
    void flushOutbox({ road: "photos" });
  }
  return { photosToFollow };
}

/** Moves a client's data together with the place where they live. */
export const useSwitchStorageMode = (options?: WriteOptions<StorageSwitch, StorageSwitchResult>) =>
  useWrite<StorageSwitch, StorageSwitchResult>({ write: move }, options);

/** Goes on with a move that was broken off, and with photos that it could not fetch. Called once the user is known. */
export async function resumeStorageMove(client: QueryClient): Promise<void> {
  const begun = readStorageMove();
  if (begun) await move({ mode: begun.to, scope: begun.scope ?? undefined }, client);
  else if (isLocalStorageMode()) await resumeImport();
}

/** Removes all that this device keeps of the signed-in account, whatever becomes of a single step. */
async function forgetAccount(): Promise<void> {
  clearActiveTrainingPreferences();
  forgetStoredPreferences();
  await Promise.allSettled([
    clearLocalData(),
    clearOutbox(),
    clearWorkoutDraftsOf(getLocalDataOwner() ?? ""),
    clearUserFoodCacheMeta(),
    forgetStorageMove(),
  ]);
}

/** After the server's yes, everything of the account goes, unsent work too. */
export const useDeleteMe = (options?: WriteOptions<void>) =>
  useWrite<void, unknown>(
    {
      write: async (_, client) => {
        const answer = await users.deleteMe();
        await forgetAccount();
        client.clear();
        return answer;
      },
    },
    options,
  );
