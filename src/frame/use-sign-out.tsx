import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import { listOutbox, outboxWritten } from "@/data/device/outbox";
import { pendingMessagesOf } from "@/data/device/pending-messages";
import { hasUnsyncedProgramChanges, pushPrograms } from "@/data/device/programs/mirror";
import { countUnsentPrograms } from "@/data/device/programs/unsent";
import { unsentTemplatesOf } from "@/data/device/unsent-templates";
import { withTimeout } from "@/data/server/exchange";
import { writesEnded } from "@/hooks/core/write";
import { flushTemplates } from "@/hooks/nutrition/plan-templates";
import { endSession } from "@/hooks/session";
import { useI18n } from "@/i18n/provider";
import { createValueStore } from "@/platform/value-store";
import { untilAllComplete } from "@/sync/queue/outbox-order";
import { flushOutbox } from "@/sync/sending/sender";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { failuresTold } from "@/ui/notices/toast";
import { resetToEntry } from "./navigation";

const LONGEST_WAIT_MS = 10_000;
const RECOUNT_MS = 1000;

/** Whether a sign-out is in progress. Its button is busy until the user has gone, or has decided to stay. */
export const isSigningOut = createValueStore(false);

/** Signs out, online or offline, and opens the entry. */
export function useExit(): () => Promise<void> {
  const client = useQueryClient();
  return async () => {
    await endSession(client);
    resetToEntry();
  };
}

/** The number of changes that the server doesn't have yet, by whichever way they are sent. */
async function countUnsent(owner: string): Promise<number> {
  const { sent } = pendingMessagesOf(owner).get();
  const messages = sent.filter(({ isBack }) => !isBack);
  const templates = Object.keys(unsentTemplatesOf(owner));
  const programs = await countUnsentPrograms();
  return (await listOutbox()).length + programs + messages.length + templates.length;
}

async function sendQueue(): Promise<void> {
  if ((await listOutbox()).length === 0) return;
  await untilAllComplete();
  await flushOutbox();
}

async function sendPrograms(): Promise<void> {
  if (!hasUnsyncedProgramChanges()) return;
  await pushPrograms();
  // A queued workout may depend on its program.
  await sendQueue();
}

/** Sends what is pending, up to a timeout, and returns how much is left. Photos may take minutes. */
async function sendPending(client: QueryClient, owner: string): Promise<number> {
  await outboxWritten();
  if (!isBrowserOffline()) {
    const sending = [sendQueue(), sendPrograms(), flushTemplates(client, owner), writesEnded(client)];
    await withTimeout(LONGEST_WAIT_MS, Promise.allSettled(sending)).catch(() => undefined);
  }
  return countUnsent(owner);
}

/** Signs out the user. If something hasn't been sent yet, `dialog` asks first. */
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
   * For when nothing is pending any more. If an error was shown meanwhile, the user stays to read it: what the server
   * has refused isn't pending either, such as a message that is back in its draft.
   */
  const leaveUnlessFailed = () => (failuresTold() === failuresBefore.current ? leave() : stay());
  const signOut = async () => {
    const owner = getLocalDataOwner();
    failuresBefore.current = failuresTold();
    isSigningOut.set(true);
    const left = owner ? await sendPending(client, owner).catch(() => 0) : 0;
    // The session may have ended meanwhile, and another account may be signed in.
    if (getLocalDataOwner() !== owner) return stay();
    if (left === 0) return leaveUnlessFailed();
    setCount(left);
    setIsAsked(true);
  };

  // While the question is open, the rest may still be sent: then the sign-out goes on by itself.
  const applyCount = useEffectEvent((left: number) => (left > 0 ? setCount(left) : void leaveUnlessFailed()));
  useEffect(() => {
    if (!isAsked) return;
    let isAnswered = false;
    const owner = getLocalDataOwner() ?? "";
    const count = async () => {
      const left = await countUnsent(owner);
      if (!isAnswered && getLocalDataOwner() === owner) applyCount(left);
    };
    const timer = setInterval(() => void count().catch(() => undefined), RECOUNT_MS);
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
