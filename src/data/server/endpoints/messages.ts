import type { Conversation, Message } from "@/domain/messages/records";
import type { Reply } from "@/domain/replies";
import { del, fields, get, post, put, query } from "./row";

/** Conversations. */
export const messages = {
  conversations: get("/messages").answers<Reply<Conversation[]>>(),
  ensureConversation: post("/messages", fields<{ recipientId: string; scope?: "company" }>()).answers<
    Reply<Conversation>
  >(),
  thread: get("/messages/:conversationId", query).answers<Reply<Message[]>>(),
  send: post("/messages/:conversationId", fields<{ content: string; type?: string }>()).answers<
    Reply<Message>
  >(),
  markRead: put("/messages/:conversationId"),
  deleteConversation: del("/messages/:conversationId"),
};
