import { hashKey, type QueryKey, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from "react";
import { failureStatus } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { changeDraft, changePendingMessages, pendingMessagesOf } from "@/data/device/pending-messages";
import { queryKeys } from "@/data/server/query-keys";
import { type PendingMessages, withAdoptedDraft, withSent } from "@/domain/messages/pending";
import { type Conversation, isFromOwnSide, readerOf } from "@/domain/messages/records";
import { translateOutsideReact } from "@/i18n/locale";
import { notice } from "@/platform/notice";
import { useMarkConversationRead, useMessageThread, useSendMessage } from "./conversations";
import { clearArrivedTexts, isSilentFailure } from "./message-sending";
import { threadMessagesFromCache } from "./thread-cache";

const POLL_MS = 5000;

/** Subscribes to a part of the written messages, and re-renders only when this part changes. */
function usePendingMessages<Part>(owner: string, part: (written: PendingMessages) => Part): Part {
  const { subscribe, get } = pendingMessagesOf(owner);
  return useSyncExternalStore(subscribe, () => part(get()));
}

/** The draft for a reader. Only the text field should use it, since it re-renders at every letter. */
export function useDraft(me: string, reader: string): [draft: string, write: (text: string) => void] {
  const draft = usePendingMessages(me, ({ drafts }) => drafts[reader] ?? "");
  return [draft, (text) => changeDraft(me, reader, () => text)];
}

/** Calls `listener` after every fetch of a query, even if the data stay the same and nothing re-renders. */
function useEachFetch(queryKey: QueryKey, listener: () => void): void {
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
  /** The thread is visible: its screen and the app are in the foreground, and nothing covers it. */
  isInView: boolean;
  pollMs?: number;
  /** Requests the conversation that replaces one cleared by the other side. */
  askAnew?: () => unknown;
}

const isMissing = (error: unknown): boolean => failureStatus(error) === 404;

/** A conversation on screen: its thread with the messages in flight, read marks while it is visible, and sending. */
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

  // A 404 means that the other side has cleared the chat. The refetched list names its replacement, or `askAnew`
  // requests it, once.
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
  useEachFetch(threadKey, () => {
    if (!id || !conversation) return;
    const all = threadMessagesFromCache(client.getQueryData(threadKey));
    clearArrivedTexts(me, id, all);
    const isUnread = all.some((message) => !isFromOwnSide(me, conversation, message) && !message.readAt);
    const mark = `${id}:${all.at(-1)?.id ?? ""}`;
    if (!isInView || marked.current === mark || !(isUnread || conversation.unreadCount)) return;
    marked.current = mark;
    markRead(id);
  });

  // A draft that is stored under the conversation's id, since its reader wasn't known: a failed reply from a
  // notification, for example.
  const unclaimed = usePendingMessages(me, ({ drafts }) => (id ? drafts[id] : undefined));
  useEffect(() => {
    if (id && reader && unclaimed)
      changePendingMessages(me, (written) => withAdoptedDraft(written, id, reader));
  }, [me, id, reader, unclaimed]);

  // The gym's chat becomes the coach's when its owner becomes the coach, and vice versa. The draft moves along.
  const shown = useRef({ id, reader });
  useEffect(() => {
    const former = shown.current;
    shown.current = { id, reader };
    if (former.id !== id || !former.reader || !reader) return;
    const typedFor = former.reader;
    changePendingMessages(me, (written) => withAdoptedDraft(written, typedFor, reader));
  }, [me, id, reader]);

  const { mutate: sendMessage } = useSendMessage({
    onError: (error) => {
      if (isMissing(error)) void refetch();
      if (!isSilentFailure(error))
        notice.error(failureText(error, translateOutsideReact("app.messages.sendError")));
    },
  });
  const sent = usePendingMessages(me, (written) => written.sent);
  const underWay = sent.filter((message) => message.conversationId === id && !message.isBack);

  return {
    thread,
    /** Retries after the thread couldn't be loaded. */
    readAgain: () => (isGone && askAnew ? askAnew() : refetch({ cancelRefetch: false })),
    messages: withSent(threadMessagesFromCache(thread.data), underWay, me),
    send: (content: string) => {
      if (id && reader && content.trim()) sendMessage({ conversationId: id, reader, content, senderId: me });
    },
  };
}
