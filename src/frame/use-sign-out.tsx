import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import { listOutbox, outboxWritten } from "@/data/device/outbox";
import { within } from "@/data/server/exchange";
import { noneHeldBack } from "@/hooks/core/outbox-order";
import { flushOutbox } from "@/hooks/core/sender";
import { endSession } from "@/hooks/session";
import { useI18n } from "@/i18n/provider";
import { createValueStore } from "@/platform/value-store";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { resetToRoute } from "./navigation";

const LONGEST_WAIT_MS = 10_000;

/** Whether somebody is on their way out. Their button is busy until they have gone, or stay after all. */
export const isSigningOut = createValueStore(false);

/** Ends the session, with or without a network, and leads to the entry. */
export function useExit(): () => Promise<void> {
  const client = useQueryClient();
  return async () => {
    await endSession(client);
    resetToRoute("/");
  };
}

/** Sends what was logged last, while the line allows it; answers how much stays behind. Photos may take minutes. */
async function sendLast(): Promise<number> {
  await outboxWritten();
  if ((await listOutbox()).length > 0 && !isBrowserOffline()) {
    const sending = noneHeldBack().then(() => flushOutbox());
    await within(LONGEST_WAIT_MS, new AbortController(), sending).catch(() => undefined);
  }
  return (await listOutbox()).length;
}

/** Signs out whoever asks for it. Where something of theirs hasn't arrived, `dialog` asks them first. */
export function useSignOut() {
  const { t } = useI18n();
  const exit = useExit();
  const [count, setCount] = useState(0);
  const [isAsked, setIsAsked] = useState(false);
  useEffect(() => () => isSigningOut.set(false), []);

  const leave = async () => {
    setIsAsked(false);
    await exit().finally(() => isSigningOut.set(false));
  };
  const stay = () => {
    setIsAsked(false);
    isSigningOut.set(false);
  };
  const signOut = async () => {
    const owner = getLocalDataOwner();
    isSigningOut.set(true);
    const left = await sendLast().catch(() => 0);
    // The session may have ended meanwhile, and somebody else may be here.
    if (getLocalDataOwner() !== owner) return stay();
    if (left === 0) return leave();
    setCount(left);
    setIsAsked(true);
  };
  return {
    signOut,
    dialog:
      count === 0 ? null : (
        <ConfirmDialog
          open={isAsked}
          title={t("app.signOutQuestion.title")}
          body={t("app.signOutQuestion.body", { count })}
          confirmLabel={t("app.more.signOut")}
          cancelLabel={t("common.cancel")}
          onConfirm={() => void leave()}
          onCancel={stay}
        />
      ),
  };
}
