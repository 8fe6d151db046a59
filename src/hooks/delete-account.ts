import type { QueryClient } from "@tanstack/react-query";
import { forgetItemsOf, getLocalDataOwner } from "@/data/device/data-owner";
import { clearLocalData } from "@/data/device/export-file";
import { isGenuineNetworkError, isUnauthorizedError } from "@/data/device/failure-kinds";
import { clearUserFoodCacheMeta } from "@/data/device/food-cache";
import { forgetHealthConsent } from "@/data/device/health-consent";
import { forgetInterruptedPhotoOf } from "@/data/device/interrupted-photo";
import { forgetStorageMove } from "@/data/device/move-to-phone";
import { clearOutbox } from "@/data/device/outbox";
import { forgetPendingMessagesOf } from "@/data/device/pending-messages";
import { clearWorkoutDraftsOf } from "@/data/device/workout-drafts";
import { users } from "@/data/server/endpoints/users";
import { findAccount } from "@/data/server/find-account";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { useWrite, type WriteOptions } from "./core/write";
import { endAccount } from "./session";

/** After a lost response or a 401, `findAccount` tells whether the account is gone, and its session with it. */
async function deleteOnServer(client: QueryClient): Promise<void> {
  const address = unwrap(client.getQueryData<Reply<CurrentUser>>(queryKeys.me))?.email;
  try {
    await users.deleteMe();
  } catch (error) {
    const mayBeGone = isGenuineNetworkError(error) || isUnauthorizedError(error);
    if (!mayBeGone || !address || (await findAccount(address)) !== "missing") throw error;
  }
}

/** Removes all that this device keeps of the signed-in account. A failed step doesn't stop the others. */
async function forgetAccount(): Promise<void> {
  const owner = getLocalDataOwner() ?? "";
  forgetPendingMessagesOf(owner);
  forgetInterruptedPhotoOf(owner);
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

/** Once the server has deleted the account, all its data on this device are removed, unsent work too. */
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
