import { hashKey, type QueryKey, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from "react";
import { failureStatus } from "@/data/device/failure-kinds";
import { changeDraft, changeWrittenMessages, writtenMessagesOf } from "@/data/device/written-messages";
import { queryKeys } from "@/data/server/query-keys";
import { type Conversation, isFromOwnSide, readerOf } from "@/domain/messages/records";
import { type WrittenMessages, withAdoptedDraft, withSent } from "@/domain/messages/written";
import { translateOutsideReact } from "@/i18n/locale";
import { notice } from "@/platform/notice";
import { failureText } from "../failure-text";
import { useMarkConversationRead, useMessageThread, useSendMessage } from "./conversations";
import { clearArrivedTexts, isHeldUp } from "./message-sending";
import { threadMessagesFromCache } from "./thread-cache";

const POLL_MS = 5000;

/** A part of what somebody has written; it redraws its screen only when this part changes. */
function useWritten<Part>(owner: string, part: (written: WrittenMessages) => Part): Part {
  const { subscribe, get } = writtenMessagesOf(owner);
  return useSyncExternalStore(subscribe, () => part(get()));
}

/** The text in the field for a reader. It is for the field alone, which every letter redraws. */
export function useDraft(me: string, reader: string): [draft: string, write: (text: string) => void] {
  const draft = useWritten(me, ({ drafts }) => drafts[reader] ?? "");
  return [draft, (text) => changeDraft(me, reader, () => text)];
}

/** Calls after every answer of the server under a key, also after one that changes nothing and redraws nothing. */
function useEachAnswer(queryKey: QueryKey, listener: () => void): void {
  const client = useQueryClient();
  const call = useEffectEvent(listener);
  const hash = hashKey(queryKey);
  useEffect(
    () =>
      client.getQueryCache().subscribe((event) => {
        if (event.type !== "updated" || event.query.queryHash !== hash) return;
        if (event.action.type === "success" && !event.action.manual) call();
      }),
    [client, hash],
  );
}

interface ChatOptions {
  conversation: Conversation | null | undefined;
  /** The signed-in person's id. */
  me: string;
  /** The thread is really seen: its screen is in front, the app too, and nothing lies over it. */
  isInView: boolean;
  /** How often it looks for new messages. */
  pollMs?: number;
  /** Asks for the conversation that takes the place of one that the other side has cleared. */
  askAnew?: () => unknown;
}

const isMissing = (error: unknown): boolean => failureStatus(error) === 404;

/** A conversation on screen: its thread with what is on its way, read marks while it is seen, and sending. */
export function useChat({ conversation, me, isInView, pollMs = POLL_MS, askAnew }: ChatOptions) {
  const client = useQueryClient();
  const id = conversation?.id ?? null;
  const reader = conversation ? readerOf(conversation) : null;
  const threadKey = queryKeys.messagesThread(id);

  const thread = useMessageThread(id, { refetchInterval: isInView && pollMs });
  const { refetch } = thread;
  useEffect(() => {
    if (isInView && id) void refetch({ cancelRefetch: false });
  }, [isInView, id, refetch]);

  // Cleared by the other side: the list tells what has taken its place, or whoever writes here asks for it, once.
  const isGone = isMissing(thread.error);
  const replaced = useRef<string | null>(null);
  const replace = useEffectEvent(() => {
    void client.invalidateQueries({ queryKey: queryKeys.messagesConversations() });
    if (replaced.current !== id) askAnew?.();
    replaced.current = id;
  });
  useEffect(() => {
    if (isGone && isInView && id) replace();
  }, [isGone, isInView, id]);

  const marked = useRef("");
  const { mutate: markRead } = useMarkConversationRead({
    onError: () => {
      marked.current = "";
    },
  });
  useEachAnswer(threadKey, () => {
    if (!id || !conversation) return;
    const all = threadMessagesFromCache(client.getQueryData(threadKey));
    clearArrivedTexts(me, id, all);
    const isUnread = all.some((message) => !isFromOwnSide(me, conversation, message) && !message.readAt);
    const mark = `${id}:${all.at(-1)?.id ?? ""}`;
    if (!isInView || marked.current === mark || !(isUnread || conversation.unreadCount)) return;
    marked.current = mark;
    markRead(id);
  });

  // What came back before anybody knew for whom it was: a reply from a notification, for example.
  const unclaimed = useWritten(me, ({ drafts }) => (id ? drafts[id] : undefined));
  useEffect(() => {
    if (id && reader && unclaimed)
      changeWrittenMessages(me, (written) => withAdoptedDraft(written, id, reader));
  }, [me, id, reader, unclaimed]);

  // The gym's chat goes on as the coach's when its owner becomes the coach, and back.
  const shown = useRef({ id, reader });
  useEffect(() => {
    const former = shown.current;
    shown.current = { id, reader };
    if (former.id !== id || !former.reader || !reader) return;
    const typedFor = former.reader;
    changeWrittenMessages(me, (written) => withAdoptedDraft(written, typedFor, reader));
  }, [me, id, reader]);

  const { mutate: sendMessage } = useSendMessage({
    onError: (error) => {
      if (isMissing(error)) void refetch();
      if (!isHeldUp(error)) notice.error(failureText(error, translateOutsideReact("app.messages.sendError")));
    },
  });
  const sent = useWritten(me, (written) => written.sent);
  const underWay = sent.filter((message) => message.conversationId === id && !message.isBack);

  return {
    thread,
    /** Another try, when the thread couldn't be read. */
    readAgain: () => (isGone && askAnew ? askAnew() : refetch({ cancelRefetch: false })),
    messages: withSent(threadMessagesFromCache(thread.data), underWay, me),
    send: (content: string) => {
      if (id && reader && content.trim()) sendMessage({ conversationId: id, reader, content, senderId: me });
    },
  };
}
