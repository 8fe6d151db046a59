import { isFrom, type Message } from "./records";

// Drafts, and messages that are queued or in flight. A message ends up in its thread exactly once, or its text returns
// to the field. After a lost response the thread is searched: one's own message with the same text that wasn't there
// before is the one that was sent.

/** A message that is queued or in flight, or whose response got lost. */
export interface SentMessage {
  id: string;
  conversationId: string;
  /** Whose field gets the text back after a failure. */
  reader: string;
  content: string;
  createdAt: string;
  /** Ids of the messages with the same text that the thread had before. Missing until it is sent. */
  knownIds?: readonly string[] | null;
  /** Set if `knownIds` come from a stale copy: a message that the server dates earlier isn't the sent one. */
  notBefore?: string;
  /** The text is in the field again, though the message may have arrived. */
  isBack?: boolean;
}

export interface PendingMessages {
  /** By reader. */
  drafts: Readonly<Record<string, string>>;
  sent: readonly SentMessage[];
}

export const isOwnMessageWith = (message: Message, content: string, me: string): boolean =>
  isFrom(me, message) && message.content?.trim() === content;

/** The sent message in its thread; undefined also if it can't be identified. */
export const findInThread = (
  { content, knownIds, notBefore }: SentMessage,
  thread: readonly Message[],
  me: string,
): Message | undefined =>
  thread.find(
    (one) =>
      isOwnMessageWith(one, content, me) &&
      knownIds?.includes(one.id) === false &&
      (!notBefore || Date.parse(one.createdAt ?? "") >= Date.parse(notBefore)),
  );

/** A thread with the messages that haven't arrived there yet. */
export function withSent(thread: Message[], sent: readonly SentMessage[], me: string): Message[] {
  const arrived = new Set<string>();
  const waiting = sent.filter((message) => {
    const arrival = findInThread(
      message,
      thread.filter(({ id }) => !arrived.has(id)),
      me,
    );
    if (arrival) arrived.add(arrival.id);
    return !arrival;
  });
  if (waiting.length === 0) return thread;
  return [
    ...thread,
    ...waiting.map(({ id, content, createdAt }) => ({
      id,
      content,
      createdAt,
      senderId: me,
      type: "text",
      readAt: null,
      pending: true,
    })),
  ];
}

export function withDraft(
  { drafts }: PendingMessages,
  reader: string,
  text: string,
): PendingMessages["drafts"] {
  const { [reader]: _former, ...others } = drafts;
  return text === "" ? others : { ...others, [reader]: text };
}

const joined = (...texts: (string | undefined)[]): string => texts.filter(Boolean).join("\n");

/** Appends a text from another screen to the draft, unless the draft contains it already. */
export const withRequestedText = (draft: string | undefined, text: string): string =>
  draft?.includes(text) ? draft : joined(draft, text);

/** Removes whole lines from a text, if it contains them. */
export function withoutLines(text: string, lines: string): string {
  if (text.trim() === lines) return "";
  const start = `\n${text}\n`.indexOf(`\n${lines}\n`);
  if (start < 0) return text;
  return joined(text.slice(0, Math.max(0, start - 1)), text.slice(start + lines.length + 1));
}

/** Whether a text contains a message as whole lines. */
export const includesMessage = (text: string, { content }: SentMessage): boolean =>
  withoutLines(text, content) !== text;

/** Removes a message that has arrived. Its id in the thread can't identify another one any more. */
export const afterArrival = (
  { drafts, sent }: PendingMessages,
  { id, conversationId }: SentMessage,
  arrivalId?: string,
): PendingMessages => ({
  drafts,
  sent: sent
    .filter((one) => one.id !== id)
    .map((one) =>
      arrivalId && one.knownIds && one.conversationId === conversationId
        ? { ...one, knownIds: [...one.knownIds, arrivalId] }
        : one,
    ),
});

/**
 * Returns the text of a failed message to the field, before what was typed since, along with the messages queued behind
 * it: sent now, they would stand before it in the thread.
 */
export function afterFailure(
  written: PendingMessages,
  { id, conversationId }: SentMessage,
  mayHaveArrived: boolean,
): PendingMessages {
  const underWay = written.sent.filter((one) => one.conversationId === conversationId && !one.isBack);
  const first = underWay.findIndex((one) => one.id === id);
  const failed = underWay[first];
  if (!failed) return written;
  // From the stored message: its reader may have changed since it was sent.
  const { reader } = failed;
  const back = underWay.slice(first);
  const texts = back.map(({ content }) => content);
  // Earlier texts that these contain, and whose messages may have arrived, move to the same field.
  const isAlong = (one: SentMessage) =>
    one.isBack && one.conversationId === conversationId && texts.some((text) => includesMessage(text, one));
  return {
    drafts: withDraft(written, reader, joined(...texts, written.drafts[reader])),
    sent: written.sent.flatMap((one) => {
      if (!back.includes(one)) return [isAlong(one) ? { ...one, reader } : one];
      return one.id === id && one.knownIds && mayHaveArrived ? [{ ...one, isBack: true }] : [];
    }),
  };
}

/**
 * Moves a draft to the reader's field from another key: the conversation's id, used until its reader was known, or a
 * former reader. The messages follow, so that a text is cleared from the right field if its message has arrived after
 * all.
 */
export function withAdoptedDraft(
  written: PendingMessages,
  formerly: string,
  reader: string,
): PendingMessages {
  const { [formerly]: adopted, ...drafts } = written.drafts;
  if (!adopted || formerly === reader) return written;
  return {
    drafts: { ...drafts, [reader]: joined(drafts[reader], adopted) },
    sent: written.sent.map((one) => (one.reader === formerly ? { ...one, reader } : one)),
  };
}
