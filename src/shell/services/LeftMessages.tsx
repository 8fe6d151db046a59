import { useEffect, useEffectEvent } from "react";
import { useIsDeviceReadyFor } from "@/frame/SessionClaim";
import { settleLeftMessages } from "@/hooks/messages/message-sending";
import { useI18n } from "@/i18n/provider";
import { notice } from "@/platform/notice";

/** Settles the messages that were in flight when the app was closed. */
export function LeftMessages({ userId }: { userId: string | undefined }) {
  const { t } = useI18n();
  const isReady = useIsDeviceReadyFor(userId);
  const settle = useEffectEvent(async (owner: string) => {
    const isBack = await settleLeftMessages(owner);
    if (isBack) notice.error(t("app.messages.sendError"));
  });
  useEffect(() => {
    if (userId && isReady) void settle(userId);
  }, [userId, isReady]);
  return null;
}
