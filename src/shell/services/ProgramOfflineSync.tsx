import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isLikelyNetworkError, isRefusal } from "@/data/device/failure-kinds";
import {
  clearUnsyncedProgramChanges,
  hasUnsyncedProgramChanges,
  isBrowserOnline,
  markProgramMirrorRefreshed,
  notePush,
  PROGRAM_MIRROR_STALE_EVENT,
  PROGRAM_PUSH_EVENT,
  programMirrorRefreshedAt,
  unsyncedProgramChanges,
} from "@/data/device/programs/mirror";
import { type PushOutcome, pushOfflineProgramChanges } from "@/data/device/programs/push";
import { refreshProgramMirror } from "@/data/device/programs/refresh";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { useIsDeviceReadyFor } from "@/frame/SessionClaim";
import { isPermanentError } from "@/hooks/core/failed-queries";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { onAppEvent } from "@/platform/events";
import { notice } from "@/platform/notice";
import { flushOutbox } from "@/sync/sending/sender";

const PERIOD_MS = 900_000;
const STALE_WAIT_MS = 4_000;
const RETRY_MS = 60_000;

/**
 * A time in the future means that the clock was set back since. Then the mirror's age is unknown, and it counts as old.
 */
export function isMirrorOlderThan(span: number): boolean {
  const age = now() - Date.parse(programMirrorRefreshedAt() ?? "");
  return !(age >= 0 && age <= span);
}

/** Refreshes the device's mirror of the programs, and pushes the edits made in it. */
export function ProgramOfflineSync({ userId }: { userId: string | undefined }) {
  const client = useQueryClient();
  // Right after a sign-in nothing can be stored, until the device is the new user's.
  const isReady = useIsDeviceReadyFor(userId);
  const { t } = useI18n();

  const report = useEffectEvent(({ synced, conflicts }: PushOutcome) => {
    if (conflicts > 0) notice.warning(t("offline.programsSyncedWithCopies", { count: conflicts }));
    else if (synced > 0) notice.success(t("offline.programsSynced"));
  });

  const send = async () => {
    const outcome: PushOutcome = { synced: 0, conflicts: 0 };
    // More may be edited meanwhile.
    while (hasUnsyncedProgramChanges()) {
      const unsent = unsyncedProgramChanges();
      const offlineCopySuffix = t("offline.programOfflineCopy");
      const { deletions } = unsent;
      const { synced, conflicts } = await pushOfflineProgramChanges({ deletions, offlineCopySuffix });
      clearUnsyncedProgramChanges(unsent);
      outcome.synced += synced;
      outcome.conflicts += conflicts;
    }
    return outcome;
  };

  const push = useEffectEvent(async () => {
    const outcome = await notePush(send());
    // Queued workouts may depend on a program that has just arrived.
    void flushOutbox();
    report(outcome);
  });

  const reportFailure = useEffectEvent((error: unknown) => {
    if (isLikelyNetworkError(error) && !isRefusal(error)) return;
    console.error("[program-offline-sync] failed:", error);
    if (hasUnsyncedProgramChanges()) notice.error(t("offline.programsSyncFailed"));
  });

  useEffect(() => {
    if (!isReady) return;
    let running = false;
    /** Something has changed since the running refresh began, so another one follows. */
    let isOutdated = false;
    /** Something has changed on the server, and no refresh has succeeded since, for instance without a connection. */
    let isRefreshOwed = false;
    let stopped = false;
    let staleTimer: ReturnType<typeof setTimeout> | undefined;
    let retryTimer: ReturnType<typeof setTimeout> | undefined;

    const sync = async ({ forceRefresh = false, isFailureKnown = false } = {}) => {
      isOutdated = running && (isOutdated || forceRefresh || hasUnsyncedProgramChanges());
      const wasRefreshMissed = isRefreshOwed;
      isRefreshOwed ||= forceRefresh;
      if (running || stopped || isLocalStorageMode() || !isBrowserOnline() || !getLocalDataOwner()) return;
      // A move sends the edits itself. Records that it removes here would look like deletions to a push.
      if (readStorageMove()) return;
      running = true;
      clearTimeout(retryTimer);
      try {
        const hasUnsent = hasUnsyncedProgramChanges();
        let refusal: unknown;
        if (hasUnsent)
          // A refused edit doesn't prevent the refresh.
          await push().catch((error) => {
            if (!isRefusal(error)) throw error;
            refusal = error;
          });
        // Screens have shown the mirror. They are refetched without waiting for the refresh.
        if (hasUnsent || wasRefreshMissed)
          for (const key of ["programs", "routines", "workout-drafts"])
            void client.invalidateQueries({ queryKey: [key] });
        if (hasUnsent || isRefreshOwed || isMirrorOlderThan(PERIOD_MS)) {
          await refreshProgramMirror().catch((error) => {
            // The refusal first: after it, a retry within a minute would only be refused again.
            throw refusal ?? error;
          });
          markProgramMirrorRefreshed();
          isRefreshOwed = false;
        }
        if (refusal) throw refusal;
      } catch (error) {
        // Signing out in the middle of it is no failure.
        if (!stopped && !isFailureKnown) reportFailure(error);
        // After a server error, screens lack the edits; without a response, what is new on the server.
        if (!stopped && !isPermanentError(error) && hasUnsyncedProgramChanges()) {
          const retry = { isFailureKnown: !isLikelyNetworkError(error) };
          retryTimer = setTimeout(() => void sync(retry), RETRY_MS);
        }
      } finally {
        running = false;
      }
      if (isOutdated) await sync({ forceRefresh: true });
    };

    void sync();
    const timer = setInterval(() => void sync(), PERIOD_MS);
    const unsubscribes = [
      onAppEvent("online", () => void sync()),
      onAppEvent(PROGRAM_PUSH_EVENT, () => void sync()),
      onAppEvent(PROGRAM_MIRROR_STALE_EVENT, () => {
        clearTimeout(staleTimer);
        staleTimer = setTimeout(() => void sync({ forceRefresh: true }), STALE_WAIT_MS);
      }),
    ];
    return () => {
      stopped = true;
      clearInterval(timer);
      clearTimeout(staleTimer);
      clearTimeout(retryTimer);
      for (const unsubscribe of unsubscribes) unsubscribe();
    };
  }, [client, isReady]);

  return null;
}
