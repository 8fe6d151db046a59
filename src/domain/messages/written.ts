import { isFrom, type Message } from "./records";

// What a person has written in chats and nobody has yet: the texts in the fields, and messages on their way. A message
// is in its thread once, or its text is back in the field. When no answer came, the thread tells: a message of one's own
// with this text that wasn't there before is the one that was sent.

/** A message that went out and whose answer isn't there. */
export interface SentMessage {
  id: string;
  conversationId: string;
  /** Whose field takes its text back. */
  reader: string;
  content: string;
  createdAt: string;
  /** The messages of the same text that the thread had before. Missing until it goes out. */
  knownIds?: readonly string[] | null;
  /** Only an old copy could tell what the thread had before: what the server dates earlier isn't the message. */
  notBefore?: string;
  /** The text is in the field again, though the message may have arrived. */
  isBack?: boolean;
}

export interface WrittenMessages {
  /** By reader. */
  drafts: Readonly<Record<string, string>>;
  sent: readonly SentMessage[];
}

export const isAlike = (message: Message, content: string, me: string): boolean =>
  isFrom(me, message) && message.content?.trim() === content;

/** The message of a thread that is the one sent; none also when that can't be told. */
export const arrivalOf = (
  { content, knownIds, notBefore }: SentMessage,
  thread: readonly Message[],
  me: string,
): Message | undefined =>
  thread.find(
    (one) =>
      isAlike(one, content, me) &&
      knownIds?.includes(one.id) === false &&
      (!notBefore || Date.parse(one.createdAt ?? "") >= Date.parse(notBefore)),
  );

/** A thread with what is still on its way to it. */
export function withSent(thread: Message[], sent: readonly SentMessage[], me: string): Message[] {
  const arrived = new Set<string>();
  const waiting = sent.filter((message) => {
    const arrival = arrivalOf(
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
  { drafts }: WrittenMessages,
  reader: string,
  text: string,
): WrittenMessages["drafts"] {
  const { [reader]: _former, ...others } = drafts;
  return text === "" ? others : { ...others, [reader]: text };
}

const joined = (...texts: (string | undefined)[]): string => texts.filter(Boolean).join("\n");

/** A text asked for by another screen stands below what is there, unless it is there already. */
export const withRequested = (draft: string | undefined, text: string): string =>
  draft?.includes(text) ? draft : joined(draft, text);

/** What is left of a text without another that stands in it, in lines of its own. */
export function withoutLines(text: string, lines: string): string {
  if (text.trim() === lines) return "";
  const start = `\n${text}\n`.indexOf(`\n${lines}\n`);
  if (start < 0) return text;
  return joined(text.slice(0, Math.max(0, start - 1)), text.slice(start + lines.length + 1));
}

/** Whether a text has taken a message along. */
export const holds = (text: string, { content }: SentMessage): boolean =>
  withoutLines(text, content) !== text;

/** The message is in its thread, under an id that answers no other. */
export const afterArrival = (
  { drafts, sent }: WrittenMessages,
  { id, conversationId }: SentMessage,
  arrivalId?: string,
): WrittenMessages => ({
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
 * The text of a failed message is back in front of what was typed since, and with it those of the messages that waited
 * behind it: sent now, they would stand before it.
 */
export function afterFailure(
  written: WrittenMessages,
  { id, conversationId }: SentMessage,
  mayHaveArrived: boolean,
): WrittenMessages {
  const underWay = written.sent.filter((one) => one.conversationId === conversationId && !one.isBack);
  const first = underWay.findIndex((one) => one.id === id);
  const failed = underWay[first];
  if (!failed) return written;
  // Its reader may have become another one since it went out.
  const { reader } = failed;
  const back = underWay.slice(first);
  const texts = back.map(({ content }) => content);
  // What they have taken along, and may have arrived before, is in another field with them.
  const isAlong = (one: SentMessage) =>
    one.isBack && one.conversationId === conversationId && texts.some((text) => holds(text, one));
  return {
    drafts: withDraft(written, reader, joined(...texts, written.drafts[reader])),
    sent: written.sent.flatMap((one) => {
      if (!back.includes(one)) return [isAlong(one) ? { ...one, reader } : one];
      return one.id === id && one.knownIds && mayHaveArrived ? [{ ...one, isBack: true }] : [];
    }),
  };
}

/**
 * A reader's field also holds what was meant for it under another name: that of the conversation before anybody knew whose
 * it is, or that of its former reader. A message that turns out to have arrived is then looked for there.
 */
export function withAdoptedDraft(
  written: WrittenMessages,
  formerly: string,
  reader: string,
): WrittenMessages {
  const { [formerly]: adopted, ...drafts } = written.drafts;
  if (!adopted || formerly === reader) return written;
  return {
    drafts: { ...drafts, [reader]: joined(drafts[reader], adopted) },
    sent: written.sent.map((one) => (one.reader === formerly ? { ...one, reader } : one)),
  };
}
