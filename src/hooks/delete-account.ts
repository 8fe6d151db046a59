import type { QueryClient } from "@tanstack/react-query";
import { forgetItemsOf, getLocalDataOwner } from "@/data/device/data-owner";
import { clearLocalData } from "@/data/device/export-file";
import { isGenuineNetworkError, isUnauthorizedError } from "@/data/device/failure-kinds";
import { clearUserFoodCacheMeta } from "@/data/device/food-cache";
import { forgetHealthConsent } from "@/data/device/health-consent";
import { forgetStorageMove } from "@/data/device/move-to-phone";
import { clearOutbox } from "@/data/device/outbox";
import { clearWorkoutDraftsOf } from "@/data/device/workout-drafts";
import { forgetWrittenMessagesOf } from "@/data/device/written-messages";
import { users } from "@/data/server/endpoints/users";
import { findAccount } from "@/data/server/find-account";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { useWrite, type WriteOptions } from "./core/write";
import { endAccount } from "./session";

/** Where the answer got lost, the account may be gone all the same, and its session with it. */
async function deleteOnServer(client: QueryClient): Promise<void> {
  const address = unwrap(client.getQueryData<Reply<CurrentUser>>(queryKeys.me))?.email;
  try {
    await users.deleteMe();
  } catch (error) {
    const mayBeGone = isGenuineNetworkError(error) || isUnauthorizedError(error);
    if (!mayBeGone || !address || (await findAccount(address)) !== "missing") throw error;
  }
}

/** Removes all that this device keeps of the signed-in account, whatever becomes of a single step. */
async function forgetAccount(): Promise<void> {
  const owner = getLocalDataOwner() ?? "";
  forgetWrittenMessagesOf(owner);
  await Promise.allSettled([
    clearLocalData(),
    clearOutbox(),
    clearWorkoutDraftsOf(owner),
    clearUserFoodCacheMeta(),
    forgetStorageMove(),
    forgetHealthConsent(owner),
  ]);
  forgetItemsOf(owner);
}

/** After the server's yes, everything of the account goes, unsent work too. */
export const useDeleteMe = (options?: WriteOptions<void, void>) =>
  useWrite(
    {
      write: (_, client) =>
        endAccount(client, async () => {
          await deleteOnServer(client);
          await forgetAccount();
        }),
    },
    options,
  );
