import { messages } from "@/data/server/endpoints/messages";
import { queryKeys } from "@/data/server/query-keys";
import { asArray } from "@/domain/replies";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";
import { type NewMessage, sendMessage } from "./message-sending";

const conversationsKey = queryKeys.messagesConversations();
/** Queries that contain unread counts. */
const UNREAD = [conversationsKey, queryKeys.coachDashboardMessages];

// Conversations and threads are polled. They are cached without their envelope, which differs each time and would
// re-render every subscriber.

export const useConversations = (options?: ReadOptions) =>
  useRead(conversationsKey, async () => asArray(await messages.conversations()), options);

/**
 * The company's conversation with a client. The request also creates it, so it is sent only once each time the chat
 * opens. It may be another one than before, if the owner has become the client's coach or has given them to somebody
 * else.
 */
export const useCompanyClientConversation = (recipientId?: string | null, options?: ReadOptions) =>
  useRead(
    queryKeys.messagesCompanyThread(recipientId),
    () => messages.ensureConversation({ recipientId: recipientId ?? "", scope: "company" }),
    {
      needs: [recipientId],
      staleTime: Number.POSITIVE_INFINITY,
      refetchOnMount: "always",
      retry: false,
      ...options,
    },
  );

export const useMessageThread = (conversationId?: string | null, options?: ReadOptions) =>
  useRead(
    queryKeys.messagesThread(conversationId),
    async () => asArray(await messages.thread(conversationId ?? "")),
    { needs: [conversationId], ...options },
  );

/**
 * Sends a message. If that fails, its text returns to the draft, along with those queued behind it. Screens that
 * show the thread use `useChat`, which includes the messages in flight.
 */
export const useSendMessage = (options?: WriteOptions<NewMessage>) =>
  useWrite({ write: sendMessage, settled: [conversationsKey] }, options);

export const useMarkConversationRead = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => messages.markRead(id),
      refresh: (id) => [...UNREAD, queryKeys.notifications, ...(id ? [queryKeys.messagesThread(id)] : [])],
    },
    options,
  );

interface Recipient {
  recipientId: string;
  scope?: "company";
}

export const useEnsureConversation = (options?: WriteOptions<Recipient>) =>
  useWrite(
    { write: (who) => messages.ensureConversation(who), refresh: [conversationsKey], awaitsRefetch: true },
    options,
  );

/** Clears a chat. */
export const useDeleteConversation = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => messages.deleteConversation(id),
      done: (client, _answer, id) => client.removeQueries({ queryKey: queryKeys.messagesThread(id) }),
      // Its notifications are deleted as well.
      refresh: [...UNREAD, queryKeys.notifications],
    },
    options,
  );
