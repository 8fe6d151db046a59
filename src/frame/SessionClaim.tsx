import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { CurrentUser } from "@/domain/records";
import { useOnlineStatus } from "@/hooks/online-status";
import { ensureSessionUserCache, fetchEmptyQueries } from "@/hooks/session";
import { useRunningDataJob, useStorageMove } from "@/hooks/storage/data-jobs";
import { resumeStorageMove } from "@/hooks/storage/storage-switch";
import { createValueStore } from "@/platform/value-store";
import { CLIENT_DATA } from "@/sync/sending/moved-data";

const claimed = createValueStore<string | null>(null);

/**
 * Whether the device's records, queue and mode belong to this account. After a change of account that takes until
 * `SessionClaim` has handed them over.
 */
export function useIsDeviceReadyFor(userId: string | undefined): boolean {
  const claimedId = claimed.useValue();
  // The device's last user doesn't wait for the claim of this run.
  const [ownerAtStart] = useState(getLocalDataOwner);
  return Boolean(userId) && userId === (claimedId ?? ownerAtStart);
}

const readDeviceDataAgain = (client: QueryClient): Promise<unknown> =>
  Promise.all(CLIENT_DATA.map((queryKey) => client.invalidateQueries({ queryKey })));

const AGAIN_MS = 10_000;
const LONGEST_PAUSE_MS = 5 * 60_000;

const goOnWithMove = (client: QueryClient): Promise<void> =>
  resumeStorageMove(client, { isAsked: false }).catch(() => undefined);

/** Resumes an interrupted move, with exponential backoff: each try may send all of the data. */
function useMoveGoesOn(client: QueryClient, isClaimed: boolean): void {
  const isLeft = useStorageMove() !== null && isClaimed;
  // Going offline resets the backoff, so that the first try after that comes soon.
  const isWaiting = useOnlineStatus() && isLeft;
  const isBusy = useRunningDataJob() !== null;
  const [tries, setTries] = useState(0);
  if (!isWaiting && tries > 0) setTries(0);
  useEffect(() => {
    if (!isWaiting || isBusy) return;
    const pause = Math.min(AGAIN_MS * 2 ** tries, LONGEST_PAUSE_MS);
    const next = setTimeout(() => void goOnWithMove(client).then(() => setTries(tries + 1)), pause);
    return () => clearTimeout(next);
  }, [client, isWaiting, isBusy, tries]);
}

/** Makes the signed-in user, whatever their role, the owner of the device's data. Retried after a failure. */
export function SessionClaim({ user, isConfirmed }: { user: CurrentUser; isConfirmed: boolean }) {
  const client = useQueryClient();
  const [tries, setTries] = useState(0);
  const { id, role } = user;
  // A cached mode may be older than the last move, and would send what is logged to the wrong place.
  const dataStorageMode = isConfirmed ? user.dataStorageMode : undefined;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a failed claim is repeated by counting its tries
  useEffect(() => {
    if (!id) return;
    const wasLocal = isLocalStorageMode();
    let again: ReturnType<typeof setTimeout> | undefined;
    ensureSessionUserCache(client, { id, role, dataStorageMode })
      .then(async (ownerChanged) => {
        claimed.set(id);
        if (ownerChanged || isLocalStorageMode() !== wasLocal) await readDeviceDataAgain(client);
        void goOnWithMove(client);
      })
      .catch(() => {
        // The device data already belong to this account, so it may enter. In a second browser tab, retries fail until the
        // first is closed.
        if (getLocalDataOwner() === id) {
          claimed.set(id);
          void fetchEmptyQueries(client);
        }
        again = setTimeout(() => setTries((count) => count + 1), AGAIN_MS);
      });
    return () => clearTimeout(again);
  }, [client, id, role, dataStorageMode, tries]);

  useEffect(() => () => claimed.set(null), []);
  useMoveGoesOn(client, claimed.useValue() === id);

  return null;
}
