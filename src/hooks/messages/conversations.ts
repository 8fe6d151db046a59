import { messages } from "@/data/server/endpoints/messages";
import { queryKeys } from "@/data/server/query-keys";
import { asArray } from "@/domain/replies";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";
import { type NewMessage, sendMessage } from "./message-sending";

const conversationsKey = queryKeys.messagesConversations();
/** The conversations count what is unread, and so does a coach's dashboard. */
const UNREAD = [conversationsKey, queryKeys.coachDashboardMessages];

// Both are polled. The lists are kept without their envelope, which differs each time and would redraw every reader.

export const useConversations = (options?: ReadOptions) =>
  useRead(conversationsKey, async () => asArray(await messages.conversations()), options);

/**
 * The company's conversation with a client. Asking for it creates it, so it is asked for once each time it opens: it is
 * another one when the owner has become the client's coach since, or has given them to somebody else.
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
 * Sends a message; a refused one comes back into the field of its reader, with those that wait behind it. Screens that
 * show the thread get it from `useChat`, with what is under way.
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
    { write: (who) => messages.ensureConversation(who), refresh: [conversationsKey], waits: true },
    options,
  );

/** Clears a chat. */
export const useDeleteConversation = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => messages.deleteConversation(id),
      done: (client, _answer, id) => client.removeQueries({ queryKey: queryKeys.messagesThread(id) }),
      // Its notices go with it.
      refresh: [...UNREAD, queryKeys.notifications],
    },
    options,
  );
