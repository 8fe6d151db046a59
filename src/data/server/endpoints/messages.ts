import { del, fields, get, post, put, query } from "./row";

/** Conversations. */
export const messages = {
  conversations: get("/messages"),
  ensureConversation: post("/messages", fields<{ recipientId: string; scope?: "company" }>()),
  thread: get("/messages/:conversationId", query),
  send: post("/messages/:conversationId", fields<{ content: string; type?: string }>()),
  markRead: put("/messages/:conversationId"),
  deleteConversation: del("/messages/:conversationId"),
};
