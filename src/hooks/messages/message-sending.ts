import type { QueryClient } from "@tanstack/react-query";
import { failureCode, failureStatus } from "@/data/device/failure-kinds";
import { changeDraft, changeWrittenMessages, writtenMessagesOf } from "@/data/device/written-messages";
import { messages } from "@/data/server/endpoints/messages";
import { queryKeys } from "@/data/server/query-keys";
import { isSignedIn } from "@/data/server/session-user";
import type { Message } from "@/domain/messages/records";
import {
  afterArrival,
  afterFailure,
  arrivalOf,
  holds,
  isAlike,
  type SentMessage,
  withDraft,
  withoutLines,
} from "@/domain/messages/written";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { isoNow, now } from "@/platform/clock";
import { holdInUse } from "@/platform/in-use";
import { serially } from "@/platform/serially";
import { changesOn } from "../core/changes";
import { withMessages } from "./thread-cache";

export interface NewMessage {
  conversationId: string;
  content: string;
  /** Who sends it. It goes out for nobody else. */
  senderId: string;
  /** Whose field takes the text back if it fails; unless it is known, the conversation's. */
  reader?: string;
}

/** As it was read so long ago, a thread still tells what was there before. */
const FRESH_MS = 60_000;
/** By so much the server's clock may differ from this one. */
const CLOCKS_DIFFER_MS = 60_000;

const keyOf = (conversationId: string) => queryKeys.messagesThread(conversationId);

const readThread = async (conversationId: string, owner: string): Promise<Message[]> =>
  asArray(await messages.thread(conversationId, null, { owner }));

/** What tells the message from those that were in its thread a moment ago, or when that was last read. */
async function marksOf(
  client: QueryClient,
  { conversationId, createdAt }: SentMessage,
  content: string,
  owner: string,
): Promise<Pick<SentMessage, "knownIds" | "notBefore">> {
  const idsOf = (thread: Message[]) =>
    thread.filter((one) => isAlike(one, content, owner)).map(({ id }) => id);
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

/** Two messages of one millisecond would share an id, so the later one takes the next that is free. */
function nextId(): string {
  lastStamp = Math.max(now(), lastStamp + 1);
  return `optimistic:${lastStamp}`;
}

const stillSent = (owner: string, id: string): SentMessage | undefined =>
  writtenMessagesOf(owner)
    .get()
    .sent.find((one) => one.id === id && !one.isBack);

/** Texts that came back from this conversation although nobody could tell whether their message had arrived. */
const inDoubt = (owner: string, conversationId: string): SentMessage[] =>
  writtenMessagesOf(owner)
    .get()
    .sent.filter((one) => one.isBack && one.conversationId === conversationId);

/**
 * Takes texts out of the field again whose message a thread turns out to hold. One that the next message has taken along
 * is in no field: that message looks itself before it goes out, or brings it back.
 */
export function clearArrivedTexts(owner: string, conversationId: string, thread: readonly Message[]): void {
  const { drafts, sent: all } = writtenMessagesOf(owner).get();
  const underWay = all.filter((one) => one.conversationId === conversationId && !one.isBack);
  for (const sent of inDoubt(owner, conversationId)) {
    if (underWay.some(({ content }) => holds(content, sent))) continue;
    const arrival = arrivalOf(sent, thread, owner);
    // What its writer has deleted is in doubt no more.
    if (!arrival && holds(drafts[sent.reader] ?? "", sent)) continue;
    changeWrittenMessages(owner, (written) => afterArrival(written, sent, arrival?.id));
    changeDraft(owner, sent.reader, (draft) => withoutLines(draft, sent.content));
  }
}

/** The same for what a text that is about to go out has taken along. */
async function withoutArrivedTexts(
  owner: string,
  { id, conversationId, content }: SentMessage,
): Promise<string> {
  const doubts = inDoubt(owner, conversationId).filter((sent) => holds(content, sent));
  if (doubts.length === 0) return content;
  const thread = await readThread(conversationId, owner);
  const rest = doubts.reduce((text, sent) => {
    const arrival = arrivalOf(sent, thread, owner);
    changeWrittenMessages(owner, (written) => afterArrival(written, sent, arrival?.id));
    return arrival ? withoutLines(text, sent.content) : text;
  }, content);
  // Were the app closed now, nobody would know any more what of it has arrived.
  changeWrittenMessages(owner, (written) => ({
    ...written,
    sent: written.sent.map((one) => (one.id === id ? { ...one, content: rest } : one)),
  }));
  return rest;
}

/** A server that has refused a message doesn't hold it. */
function isRefusal(error: unknown): boolean {
  const status = failureStatus(error);
  return status >= 400 && status < 500;
}

/**
 * The message in the thread, when no answer came. If there is none, its text comes back. Unless it was refused, it may
 * still arrive: on a bad line it takes longer than anybody waits. While its writer is signed out it stays noted, and they
 * hear of it when they are back.
 */
async function judge(owner: string, sent: SentMessage, wasRefused = false): Promise<Message | null> {
  const canTell = !wasRefused && Boolean(sent.knownIds);
  const thread = canTell ? await readThread(sent.conversationId, owner).catch(() => []) : [];
  const arrival = arrivalOf(sent, thread, owner);
  if (!arrival && isSignedIn(owner))
    changeWrittenMessages(owner, (written) => afterFailure(written, sent, !wasRefused));
  return arrival ?? null;
}

/** It has no words, since nobody is to read of it. */
const heldUp = () => Object.assign(new Error(), { code: "HELD_UP" });

/** Sends what is noted; the answer is null if it had arrived before. */
async function deliver(client: QueryClient, owner: string, id: string): Promise<Message | null> {
  const noted = stillSent(owner, id);
  if (!noted || !isSignedIn(owner)) throw heldUp();
  const { conversationId } = noted;
  try {
    const content = await withoutArrivedTexts(owner, noted);
    if (content === "") return null;
    const marks = await marksOf(client, noted, content, owner);
    changeWrittenMessages(owner, (written) => ({
      ...written,
      sent: written.sent.map((one) => (one.id === id ? { ...one, content, ...marks } : one)),
    }));
    const answer = await messages.send(conversationId, { content, type: "text" }, { owner });
    return unwrap(answer);
  } catch (error) {
    const arrival = await judge(owner, stillSent(owner, id) ?? noted, isRefusal(error));
    if (!arrival) throw isSignedIn(owner) ? error : heldUp();
    return arrival;
  }
}

/** One after another, so that they arrive in the order in which they were written. */
const inTurn = <Result>(conversationId: string, job: () => Promise<Result>): Promise<Result> =>
  serially(`messages to ${conversationId}`, job);

/** Sends a message. It stays noted until it is in its thread or its text is back in the field. */
export function sendMessage(
  { conversationId, content: text, senderId: owner, reader = conversationId }: NewMessage,
  client: QueryClient,
): Promise<Message | null> {
  const content = text.trim();
  const sent = { id: nextId(), conversationId, reader, content, createdAt: isoNow() };
  changeWrittenMessages(owner, (written) => ({
    drafts: written.drafts[reader]?.trim() === content ? withDraft(written, reader, "") : written.drafts,
    sent: [...written.sent, sent],
  }));
  // After a restart its text would only be back in the field.
  const release = holdInUse();
  return inTurn(conversationId, async () => {
    const layers = changesOn(client);
    const key = keyOf(conversationId);
    // A reading that began before the message arrived would take it away again.
    const change = layers.lay((cache) => cache.update(key, (thread) => thread), { waiting: true });
    try {
      const saved = await deliver(client, owner, sent.id);
      const withSaved = (all: Message[]) =>
        saved && !all.some(({ id }) => id === saved.id) ? [...all, saved] : all;
      layers.keep(change, (cache) => {
        if (saved?.id) cache.update(key, (thread) => withMessages(thread, withSaved));
      });
      changeWrittenMessages(owner, (written) => afterArrival(written, sent, saved?.id));
      return saved;
    } catch (error) {
      layers.takeBack(change);
      throw error;
    }
  }).finally(release);
}

/** Nothing is to be said of it: the person has heard of the one before it, or will hear of both once they are back. */
export const isHeldUp = (error: unknown): boolean => failureCode(error) === "HELD_UP";

/** What a closed app or a sign-out left on its way is in its thread, or comes back; answers whether something did. */
export async function settleLeftMessages(owner: string): Promise<boolean> {
  const left = writtenMessagesOf(owner)
    .get()
    .sent.filter(({ isBack }) => !isBack);
  const outcomes = left.map(({ id, conversationId }) =>
    inTurn(conversationId, async () => {
      const sent = stillSent(owner, id);
      if (!sent) return false;
      const arrival = await judge(owner, sent);
      if (arrival) changeWrittenMessages(owner, (written) => afterArrival(written, sent, arrival.id));
      return !arrival && !stillSent(owner, id);
    }),
  );
  return (await Promise.all(outcomes)).includes(true);
}
