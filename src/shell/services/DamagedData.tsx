import { useEffect, useEffectEvent } from "react";
import { consumeLossNotice, LOSS_NOTED } from "@/data/device/lost-data";
import { useIsDeviceReadyFor } from "@/frame/SessionClaim";
import { useI18n } from "@/i18n/provider";
import { onAppEvent } from "@/platform/events";
import { notice } from "@/platform/notice";

const LONG_ENOUGH_TO_READ_MS = 12_000;

/** Warns the user once that data may have been lost with a damaged file. */
export function DamagedData({ userId }: { userId: string | undefined }) {
  const { t } = useI18n();
  const isReady = useIsDeviceReadyFor(userId);
  const tell = useEffectEvent(() => {
    if (!userId || !consumeLossNotice(userId)) return;
    notice.warning(t("app.device.damaged"), {
      description: t("app.device.damagedDetail"),
      duration: LONG_ENOUGH_TO_READ_MS,
    });
  });
  useEffect(() => {
    if (!isReady) return;
    tell();
    return onAppEvent(LOSS_NOTED, tell);
  }, [isReady]);
  return null;
}
