import { randomUUID } from "node:crypto";
import { ownersOf } from "./companies";
import { notify } from "./notify";
import { peopleOf } from "./people";
import type { Row, Store } from "./store";

export type Conversation = Row & {
  clientId: string;
  /** The coach, or in a company's thread the first person who wrote for the company. */
  staffId: string;
  companyId: string | null;
  createdAt: string;
  /** From then on the client no longer sees the thread, and nobody can write in it. */
  endedAt: string | null;
};

export type Message = Row & {
  conversationId: string;
  senderId: string;
  content: string;
  type: string;
  readAt: string | null;
  deliveredAt: string | null;
  createdAt: string;
};

export const conversationsOf = (store: Store) => store.table<Conversation>("conversations");
export const messagesOf = (store: Store) => store.table<Message>("messages");

/** Finds or creates the one thread between two people, or between a company and a client. */
export function conversationWith(
  store: Store,
  clientId: string,
  staffId: string,
  companyId: string | null = null,
): Conversation {
  const conversations = conversationsOf(store);
  const known = conversations.find(
    (one) =>
      one.clientId === clientId &&
      one.companyId === companyId &&
      (companyId !== null || one.staffId === staffId),
  );
  if (known?.endedAt) return conversations.put({ ...known, endedAt: null });
  const fresh = {
    id: randomUUID(),
    clientId,
    staffId,
    companyId,
    createdAt: new Date().toISOString(),
    endedAt: null,
  };
  return known ?? conversations.put(fresh);
}

/** Whom a client writes to: in a company's thread its present owner, if there is one. */
export function staffOf(store: Store, { staffId, companyId }: Conversation): string | undefined {
  if (!companyId) return staffId;
  const owners = ownersOf(store, companyId);
  return (owners.find(({ id }) => id === staffId) ?? owners[0])?.id;
}

/** Whether a company's thread is also that with the client's coach: owners who coach have no second one. */
export function isWithCoach(store: Store, conversation: Conversation): boolean {
  const coachId = peopleOf(store).get(conversation.clientId)?.coachId;
  return Boolean(conversation.companyId && coachId) && staffOf(store, conversation) === coachId;
}

/** Whether a message is addressed to this person. All owners of a company are one side of its thread. */
export const isFor = (me: string, { clientId }: Conversation, { senderId }: Message): boolean =>
  (me === clientId) !== (senderId === clientId);

export function sendMessage(
  store: Store,
  conversation: Conversation,
  senderId: string,
  {
    content,
    type = "text",
    createdAt = new Date().toISOString(),
  }: { content: string; type?: string; createdAt?: string },
  senderName = "",
): Message {
  const { id: conversationId, clientId } = conversation;
  const recipientId = senderId === clientId ? staffOf(store, conversation) : clientId;
  if (recipientId)
    notify(store, recipientId, {
      type: "message_received",
      title: senderName,
      body: content,
      relatedId: conversationId,
      createdAt,
    });
  const state = { readAt: null, deliveredAt: null, createdAt };
  return messagesOf(store).put({ id: randomUUID(), conversationId, senderId, content, type, ...state });
}
