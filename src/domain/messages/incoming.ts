import { now } from "@/platform/clock";
import { parseTimestamp } from "../dates";
import { type Conversation, isFrom, type Message } from "./records";

const FRESH_MS = 120_000;

/** Whether a message is recent enough for a notice: an older one was seen elsewhere, or waits in its thread. */
export function isFreshMessage({ createdAt }: Message): boolean {
  const sentAt = parseTimestamp(createdAt)?.getTime();
  return sentAt !== undefined && now() - sentAt < FRESH_MS;
}

/** The newest message of each conversation, by their ids. */
export type LatestMessages = ReadonlyMap<string, string>;

export const latestOf = (conversations: readonly Conversation[]): LatestMessages =>
  new Map(conversations.flatMap(({ id, latestMessage }) => (latestMessage ? [[id, latestMessage.id]] : [])));

interface PreviousCheck {
  /** The latest messages at the previous check; null at the first. */
  before: LatestMessages | null;
  me: string;
  /** The conversation on screen. */
  open: string | null;
}

/** The conversation with the newest message that somebody else has sent since the previous check. */
export function conversationWithNewMessage(
  conversations: readonly Conversation[],
  { before, me, open }: PreviousCheck,
): (Conversation & { latestMessage: Message }) | null {
  let newest: (Conversation & { latestMessage: Message }) | null = null;
  for (const conversation of conversations) {
    const { id, latestMessage } = conversation;
    if (!before || !latestMessage || id === open || before.get(id) === latestMessage.id) continue;
    if (isFrom(me, latestMessage) || !isFreshMessage(latestMessage)) continue;
    const sentAt = parseTimestamp(latestMessage.createdAt)?.getTime() ?? 0;
    const newestAt = parseTimestamp(newest?.latestMessage.createdAt)?.getTime() ?? 0;
    if (!newest || sentAt > newestAt) newest = { ...conversation, latestMessage };
  }
  return newest;
}
