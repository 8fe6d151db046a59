import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import { listOutbox, outboxWritten } from "@/data/device/outbox";
import { hasUnsyncedProgramChanges, pushPrograms } from "@/data/device/programs/mirror";
import { countUnsentPrograms } from "@/data/device/programs/unsent";
import { unsentTemplatesOf } from "@/data/device/unsent-templates";
import { writtenMessagesOf } from "@/data/device/written-messages";
import { waitAtMost } from "@/data/server/exchange";
import { noneHeldBack } from "@/hooks/core/outbox-order";
import { flushOutbox } from "@/hooks/core/sender";
import { writesEnded } from "@/hooks/core/write";
import { storeTemplates } from "@/hooks/nutrition/plans";
import { endSession } from "@/hooks/session";
import { useI18n } from "@/i18n/provider";
import { createValueStore } from "@/platform/value-store";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { failuresTold } from "@/ui/notices/toast";
import { resetToEntry } from "./navigation";

const LONGEST_WAIT_MS = 10_000;
const COUNT_AGAIN_MS = 1000;

/** Whether somebody is on their way out. Their button is busy until they have gone, or stay after all. */
export const isSigningOut = createValueStore(false);

/** Ends the session, with or without a network, and leads to the entry. */
export function useExit(): () => Promise<void> {
  const client = useQueryClient();
  return async () => {
    await endSession(client);
    resetToEntry();
  };
}

/** How much of what somebody has entered the server doesn't have yet, whichever way it takes there. */
async function countUnsent(owner: string): Promise<number> {
  const { sent } = writtenMessagesOf(owner).get();
  const messages = sent.filter(({ isBack }) => !isBack);
  const templates = Object.keys(unsentTemplatesOf(owner));
  const programs = await countUnsentPrograms();
  return (await listOutbox()).length + programs + messages.length + templates.length;
}

async function sendQueue(): Promise<void> {
  if ((await listOutbox()).length === 0) return;
  await noneHeldBack();
  await flushOutbox();
}

async function sendPrograms(): Promise<void> {
  if (!hasUnsyncedProgramChanges()) return;
  await pushPrograms();
  // A workout may have waited for its program.
  await sendQueue();
}

/** Sends what was entered last, while the line allows it; answers how much stays behind. Photos may take minutes. */
async function sendLast(client: QueryClient, owner: string): Promise<number> {
  await outboxWritten();
  if (!isBrowserOffline()) {
    const sending = [sendQueue(), sendPrograms(), storeTemplates(client, owner), writesEnded(client)];
    await waitAtMost(LONGEST_WAIT_MS, Promise.allSettled(sending)).catch(() => undefined);
  }
  return countUnsent(owner);
}

/** Signs out whoever asks for it. Where something of theirs hasn't arrived, `dialog` asks them first. */
export function useSignOut() {
  const { t } = useI18n();
  const client = useQueryClient();
  const exit = useExit();
  const [count, setCount] = useState(0);
  const [isAsked, setIsAsked] = useState(false);
  const failuresBefore = useRef(0);
  useEffect(() => () => isSigningOut.set(false), []);

  const leave = async () => {
    setIsAsked(false);
    await exit().finally(() => isSigningOut.set(false));
  };
  const stay = () => {
    setIsAsked(false);
    isSigningOut.set(false);
  };
  /**
   * For when nothing waits any more. What the server hasn't taken doesn't either: a message is back in its field. Whoever
   * left now would never read that.
   */
  const leaveUnlessFailed = () => (failuresTold() === failuresBefore.current ? leave() : stay());
  const signOut = async () => {
    const owner = getLocalDataOwner();
    failuresBefore.current = failuresTold();
    isSigningOut.set(true);
    const left = owner ? await sendLast(client, owner).catch(() => 0) : 0;
    // The session may have ended meanwhile, and somebody else may be here.
    if (getLocalDataOwner() !== owner) return stay();
    if (left === 0) return leaveUnlessFailed();
    setCount(left);
    setIsAsked(true);
  };

  // What is asked about may arrive meanwhile: then nothing keeps them here.
  const countOn = useEffectEvent((left: number) => (left > 0 ? setCount(left) : void leaveUnlessFailed()));
  useEffect(() => {
    if (!isAsked) return;
    let isAnswered = false;
    const owner = getLocalDataOwner() ?? "";
    const count = async () => {
      const left = await countUnsent(owner);
      if (!isAnswered && getLocalDataOwner() === owner) countOn(left);
    };
    const timer = setInterval(() => void count().catch(() => undefined), COUNT_AGAIN_MS);
    return () => {
      isAnswered = true;
      clearInterval(timer);
    };
  }, [isAsked]);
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
