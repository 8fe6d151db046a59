import { useEffect, useEffectEvent } from "react";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import { outboxCount, publishOutboxCount } from "@/data/device/outbox";
import { useIsDeviceReadyFor } from "@/frame/SessionClaim";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { onAppEvent } from "@/platform/events";
import { notice } from "@/platform/notice";
import { sessionStorage } from "@/platform/storage/device-storage";
import { isCoolingDown } from "@/sync/queue/outbox-order";
import type { FlushOutcome } from "@/sync/sending/send-entry";
import { flushOutbox, showWaitingEntries } from "@/sync/sending/sender";

const PHOTO_PAUSE = "korvane.photo-flush-at";
const PHOTO_PAUSE_MS = 300_000;

function arePhotosPaused(): boolean {
  try {
    const pausedAt = Number(sessionStorage.getItem(PHOTO_PAUSE)) || 0;
    return isCoolingDown(pausedAt + PHOTO_PAUSE_MS, PHOTO_PAUSE_MS);
  } catch {
    return false;
  }
}

/** Flushes the outbox whenever the server may be in reach again, and reports the outcome. */
export function OutboxFlush({ userId }: { userId: string | undefined }) {
  const { t } = useI18n();
  // Right after a sign-in the queue seems empty, until the device is the new user's.
  const isReady = useIsDeviceReadyFor(userId);

  const report = useEffectEvent(({ sent, dropped, failed }: FlushOutcome) => {
    if (sent > 0) notice.success(t("offline.syncedToast", { count: sent }));
    if (dropped > 0) notice.error(t("offline.syncDropped", { count: dropped }));
    else if (failed) notice.error(t("offline.syncFailed"));
  });

  useEffect(() => {
    if (!isReady) return;
    let isMounted = true;
    const publish = () => outboxCount().then(publishOutboxCount, () => undefined);
    const flush = async (force: boolean) => {
      const outcome = await flushOutbox({ force });
      // After a sign-out nothing is reported, least of all to the next user.
      if (!isMounted) return;
      report(outcome);
      if (!force && arePhotosPaused()) return;
      const photos = await flushOutbox({ force, lane: "photos" });
      if (photos.noPhotoStorage || (photos.failed && !force))
        sessionStorage.setItem(PHOTO_PAUSE, String(now()));
      // A photo that stays queued isn't reported as a failure.
      if (isMounted) report({ ...photos, failed: false });
    };
    const start = (force = false) => {
      void publish();
      if (!isBrowserOffline()) void flush(force).catch(() => undefined);
    };
    void showWaitingEntries().then(() => start());
    const unsubscribes = [
      onAppEvent("online", () => start()),
      onAppEvent("focus", () => start()),
      onAppEvent("korvane:flush-outbox", () => start(true)),
    ];
    return () => {
      isMounted = false;
      for (const unsubscribe of unsubscribes) unsubscribe();
    };
  }, [isReady]);

  return null;
}
