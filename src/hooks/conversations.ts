import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { messages } from "@/data/server/endpoints/messages";
import { queryKeys } from "@/data/server/query-keys";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { now } from "@/platform/clock";
import { changesOn } from "./core/changes";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { useOptimisticWrite, useWrite, type WriteOptions } from "./core/write";

export interface Message {
  id: string;
  conversationId?: string;
  senderId?: string;
  sender?: { id?: string };
  content?: string;
  type?: string;
  readAt?: string | null;
  deliveredAt?: string | null;
  createdAt?: string;
  /** True only while it is on its way. */
  pending?: boolean;
}

export interface Conversation {
  id: string;
  otherUser?: { id?: string; name?: string; email?: string; image?: string | null };
  clientId?: string;
  companyId?: string | null;
  company?: { name?: string; logoUrl?: string | null };
  latestMessage?: Message;
  lastMessageAt?: string;
  unreadCount?: number;
}

type Thread = Message[] | { data?: Message[] | null } | null | undefined;

const conversationsKey = queryKeys.messagesConversations();

export const isOptimisticMessageId = (id: unknown): boolean => String(id ?? "").startsWith("optimistic:");

/** The messages of a cached thread, the oldest first. */
export const threadMessagesFromCache = (thread: unknown): Message[] => asArray(thread as Thread);

/** A thread with other messages, in the form that it had; one that was never read becomes a reply. */
function withMessages(thread: unknown, change: (messages: Message[]) => Message[]): unknown {
  const next = change(threadMessagesFromCache(thread));
  if (Array.isArray(thread)) return next;
  if (typeof thread === "object" && thread !== null) return { ...thread, data: next };
  return { success: true, data: next, message: "OK", timestamp: new Date(now()).toISOString() };
}

/** Changes a thread for good, for example by a message that a push has brought. */
export const patchThreadCache = (
  client: QueryClient,
  key: QueryKey,
  change: (messages: Message[]) => Message[],
): void => changesOn(client).write((cache) => cache.update(key, (thread) => withMessages(thread, change)));

export const useConversations = (options?: ReadOptions<Reply<Conversation[]>>) =>
  useRead(conversationsKey, () => messages.conversations<Reply<Conversation[]>>(), options);

/** The company's conversation with a client. Asking for it creates it, so it is asked for once. */
export const useCompanyClientConversation = (recipientId?: string | null, options?: ReadOptions) =>
  useRead(
    queryKeys.messagesCompanyThread(recipientId),
    () => messages.ensureConversation({ recipientId: recipientId ?? "", scope: "company" }),
    { needs: [recipientId], staleTime: Number.POSITIVE_INFINITY, retry: false, ...options },
  );

export const useMessageThread = (conversationId?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.messagesThread(conversationId), () => messages.thread(conversationId ?? ""), {
    needs: [conversationId],
    ...options,
  });

interface NewMessage {
  conversationId: string;
  content: string;
  senderId: string;
  type?: string;
}

let lastStamp = 0;

/** Two messages of one millisecond would share an id, so the later one takes the next that is free. */
function nextOptimisticId(): string {
  lastStamp = Math.max(now(), lastStamp + 1);
  return `optimistic:${lastStamp}`;
}

const optimisticIds = new WeakMap<NewMessage, string>();

function idWhileSending(message: NewMessage): string {
  const id = optimisticIds.get(message) ?? nextOptimisticId();
  optimisticIds.set(message, id);
  return id;
}

const threadKey = ({ conversationId }: NewMessage) => queryKeys.messagesThread(conversationId);

/** The message stands in the thread at once; a refused one goes again, and its text is the caller's to restore. */
export const useSendMessage = (options?: WriteOptions<NewMessage>) =>
  useOptimisticWrite<NewMessage, unknown>(
    {
      patch: (cache, message) => {
        const { conversationId, senderId, content, type = "text" } = message;
        const createdAt = new Date(now()).toISOString();
        const sent: Message = {
          id: idWhileSending(message),
          conversationId,
          senderId,
          content,
          type,
          readAt: null,
          createdAt,
          pending: true,
        };
        cache.update(threadKey(message), (thread) => withMessages(thread, (all) => [...all, sent]));
      },
      write: ({ conversationId, content, type }) => messages.send(conversationId, { content, type }),
      saved: (cache, answer, message) => {
        const saved = unwrap(answer as Reply<Message>);
        if (!saved?.id) return;
        const id = idWhileSending(message);
        cache.update(threadKey(message), (thread) =>
          withMessages(thread, (all) => {
            const others = all.filter((one) => one.id !== id);
            return others.some((one) => one.id === saved.id) ? others : [...others, saved];
          }),
        );
      },
      refresh: (_message, answer) => (unwrap(answer as Reply<Message>)?.id ? [conversationsKey] : []),
    },
    options,
  );

export const useMarkConversationRead = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => messages.markRead(id),
      refresh: (id) => [
        conversationsKey,
        queryKeys.notifications,
        ...(id ? [queryKeys.messagesThread(id)] : []),
      ],
    },
    options,
  );

export const useEnsureConversation = (options?: WriteOptions<{ recipientId: string; scope?: "company" }>) =>
  useWrite({ write: (who) => messages.ensureConversation(who), refresh: [conversationsKey] }, options);

/** Clears a chat. */
export const useDeleteConversation = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => messages.deleteConversation(id),
      done: (client, _answer, id) => client.removeQueries({ queryKey: queryKeys.messagesThread(id) }),
      refresh: [conversationsKey],
    },
    options,
  );
