import type { QueryClient } from "@tanstack/react-query";
import { failureCode, failureStatus } from "@/data/device/failure-kinds";
import { logFailure } from "@/data/device/log-failure";
import { changeDraft, changePendingMessages, pendingMessagesOf } from "@/data/device/pending-messages";
import { serially } from "@/data/serially";
import { messages } from "@/data/server/endpoints/messages";
import { queryKeys } from "@/data/server/query-keys";
import { isSignedIn } from "@/data/server/session-user";
import {
  afterArrival,
  afterFailure,
  findInThread,
  includesMessage,
  isOwnMessageWith,
  type SentMessage,
  withDraft,
  withoutLines,
} from "@/domain/messages/pending";
import type { Message } from "@/domain/messages/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { isoNow, now } from "@/platform/clock";
import { blockRestart } from "@/platform/lifecycle/restart-block";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { withMessages } from "./thread-cache";

export interface NewMessage {
  conversationId: string;
  content: string;
  /** The sender's id. No other account sends the message. */
  senderId: string;
  /** The reader whose draft gets the text back after a failure; by default it is kept under the conversation's id. */
  reader?: string;
}

/** Up to this age, a cached thread still tells what existed before. */
const FRESH_MS = 60_000;
/** Tolerated clock skew between phone and server. */
const CLOCKS_DIFFER_MS = 60_000;

const keyOf = (conversationId: string) => queryKeys.messagesThread(conversationId);

const readThread = async (conversationId: string, owner: string): Promise<Message[]> =>
  asArray(await messages.thread(conversationId, null, { owner }));

/**
 * Tells the message from equal older ones: by their ids, from an up-to-date thread. If that can't be fetched, by the
 * ids in the cached one and the time of the message.
 */
async function marksOf(
  client: QueryClient,
  { conversationId, createdAt }: SentMessage,
  content: string,
  owner: string,
): Promise<Pick<SentMessage, "knownIds" | "notBefore">> {
  const idsOf = (thread: Message[]) =>
    thread.filter((one) => isOwnMessageWith(one, content, owner)).map(({ id }) => id);
  const known = client.getQueryState<Reply<Message[]>>(keyOf(conversationId));
  const copy = asArray(known?.data);
  if (known?.data && Math.abs(now() - known.dataUpdatedAt) < FRESH_MS) return { knownIds: idsOf(copy) };
  return readThread(conversationId, owner).then(
    (thread) => ({ knownIds: idsOf(thread) }),
    () => ({
      knownIds: idsOf(copy),
      notBefore: new Date(Date.parse(createdAt) - CLOCKS_DIFFER_MS).toISOString(),
    }),
  );
}

let lastStamp = 0;

/** Ids are timestamps. A second message in the same millisecond gets the next free one. */
function nextId(): string {
  lastStamp = Math.max(now(), lastStamp + 1);
  return `optimistic:${lastStamp}`;
}

const findInFlight = (owner: string, id: string): SentMessage | undefined =>
  pendingMessagesOf(owner)
    .get()
    .sent.find((one) => one.id === id && !one.isBack);

/** Texts that returned to the draft although their message may have arrived. */
const uncertainTexts = (owner: string, conversationId: string): SentMessage[] =>
  pendingMessagesOf(owner)
    .get()
    .sent.filter((one) => one.isBack && one.conversationId === conversationId);

/**
 * Removes returned texts from the draft whose message is in the thread after all. Texts that are part of a message in
 * flight are left to that: it checks them before it is sent, or returns them to the draft.
 */
export function clearArrivedTexts(owner: string, conversationId: string, thread: readonly Message[]): void {
  const { drafts, sent: all } = pendingMessagesOf(owner).get();
  const underWay = all.filter((one) => one.conversationId === conversationId && !one.isBack);
  for (const sent of uncertainTexts(owner, conversationId)) {
    if (underWay.some(({ content }) => includesMessage(content, sent))) continue;
    const arrival = findInThread(sent, thread, owner);
    // A text that was deleted from the draft is settled, too.
    if (!arrival && includesMessage(drafts[sent.reader] ?? "", sent)) continue;
    changePendingMessages(owner, (written) => afterArrival(written, sent, arrival?.id));
    changeDraft(owner, sent.reader, (draft) => withoutLines(draft, sent.content));
  }
}

/** The same for the returned texts in a message that is about to be sent. */
async function withoutArrivedTexts(
  owner: string,
  { id, conversationId, content }: SentMessage,
): Promise<string> {
  const doubts = uncertainTexts(owner, conversationId).filter((sent) => includesMessage(content, sent));
  if (doubts.length === 0) return content;
  const thread = await readThread(conversationId, owner);
  const rest = doubts.reduce((text, sent) => {
    const arrival = findInThread(sent, thread, owner);
    changePendingMessages(owner, (written) => afterArrival(written, sent, arrival?.id));
    return arrival ? withoutLines(text, sent.content) : text;
  }, content);
  // Stored before sending: after a restart nothing else would tell which texts have arrived.
  changePendingMessages(owner, (written) => ({
    ...written,
    sent: written.sent.map((one) => (one.id === id ? { ...one, content: rest } : one)),
  }));
  return rest;
}

/** A 4xx response: the server hasn't stored the message. */
function isRefusal(error: unknown): boolean {
  const status = failureStatus(error);
  return status >= 400 && status < 500;
}

/**
 * After a failure: finds the message in the thread, or else returns its text to the draft. Unless it was refused, it
 * may still arrive after any timeout. While its writer is signed out it stays noted, and is settled when they are back.
 */
async function settleFailure(owner: string, sent: SentMessage, wasRefused = false): Promise<Message | null> {
  const canTell = !wasRefused && Boolean(sent.knownIds);
  const thread = canTell ? await readThread(sent.conversationId, owner).catch(() => []) : [];
  const arrival = findInThread(sent, thread, owner);
  if (!arrival && isSignedIn(owner))
    changePendingMessages(owner, (written) => afterFailure(written, sent, !wasRefused));
  return arrival ?? null;
}

/** Without a message, since it is never shown. */
const silentFailure = () => Object.assign(new Error(), { code: "HELD_UP" });

/** Sends a noted message; returns null if all of its text had arrived before. */
async function deliver(client: QueryClient, owner: string, id: string): Promise<Message | null> {
  const noted = findInFlight(owner, id);
  if (!noted || !isSignedIn(owner)) throw silentFailure();
  const { conversationId } = noted;
  try {
    const content = await withoutArrivedTexts(owner, noted);
    if (content === "") return null;
    const marks = await marksOf(client, noted, content, owner);
    changePendingMessages(owner, (written) => ({
      ...written,
      sent: written.sent.map((one) => (one.id === id ? { ...one, content, ...marks } : one)),
    }));
    const answer = await messages.send(conversationId, { content, type: "text" }, { owner });
    return unwrap(answer);
  } catch (error) {
    const arrival = await settleFailure(owner, findInFlight(owner, id) ?? noted, isRefusal(error));
    if (arrival) return arrival;
    logFailure("[messages] sending failed:", error);
    throw isSignedIn(owner) ? error : silentFailure();
  }
}

/** One request at a time for each conversation, so that messages arrive in the order in which they were written. */
const inTurn = <Result>(conversationId: string, job: () => Promise<Result>): Promise<Result> =>
  serially(`messages to ${conversationId}`, job);

/** Sends a message. It stays noted until it is in its thread or its text is back in the draft. */
export function sendMessage(
  { conversationId, content: text, senderId: owner, reader = conversationId }: NewMessage,
  client: QueryClient,
): Promise<Message | null> {
  const content = text.trim();
  const sent = { id: nextId(), conversationId, reader, content, createdAt: isoNow() };
  changePendingMessages(owner, (written) => ({
    drafts: written.drafts[reader]?.trim() === content ? withDraft(written, reader, "") : written.drafts,
    sent: [...written.sent, sent],
  }));
  // Prevents a restart of the app, after which the text would only be back in the draft.
  const release = blockRestart();
  return inTurn(conversationId, async () => {
    const layers = changesOn(client);
    const key = keyOf(conversationId);
    // A fetch that began before the message arrived would remove it again.
    const change = layers.apply((cache) => cache.update(key, (thread) => thread), { waiting: true });
    try {
      const saved = await deliver(client, owner, sent.id);
      const withServerRecord = (all: Message[]) =>
        saved && !all.some(({ id }) => id === saved.id) ? [...all, saved] : all;
      layers.commit(change, (cache) => {
        if (saved?.id) cache.update(key, (thread) => withMessages(thread, withServerRecord));
      });
      changePendingMessages(owner, (written) => afterArrival(written, sent, saved?.id));
      return saved;
    } catch (error) {
      layers.rollBack(change);
      throw error;
    }
  }).finally(release);
}

/** Not to be reported: the person was told of the failure before it, or will be told of both after signing in again. */
export const isSilentFailure = (error: unknown): boolean => failureCode(error) === "HELD_UP";

/**
 * Settles the messages that a closed app or a sign-out left in flight: each is in its thread, or its text returns to
 * the draft. Returns whether any text did.
 */
export async function settleLeftMessages(owner: string): Promise<boolean> {
  const left = pendingMessagesOf(owner)
    .get()
    .sent.filter(({ isBack }) => !isBack);
  const outcomes = left.map(({ id, conversationId }) =>
    inTurn(conversationId, async () => {
      const sent = findInFlight(owner, id);
      if (!sent) return false;
      const arrival = await settleFailure(owner, sent);
      if (arrival) changePendingMessages(owner, (written) => afterArrival(written, sent, arrival.id));
      return !arrival && !findInFlight(owner, id);
    }),
  );
  return (await Promise.all(outcomes)).includes(true);
}
