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
  /** True only while it is being sent. */
  pending?: boolean;
}

export interface Conversation {
  id: string;
  otherUser?: { id?: string; name?: string; email?: string; image?: string | null };
  clientId?: string;
  /** Only in the company's own chat with a client, not in that of a coach who works for it. */
  companyId?: string | null;
  company?: { name?: string; logoUrl?: string | null };
  latestMessage?: Message;
  lastMessageAt?: string;
  unreadCount?: number;
}

/** The conversations of a coach, without those of a company that the coach owns: the server lists them together. */
export const coachConversations = (conversations: readonly Conversation[]): Conversation[] =>
  conversations.filter(({ companyId }) => !companyId);

export const isFrom = (person: string | null | undefined, { senderId, sender }: Message): boolean =>
  Boolean(person) && (senderId ?? sender?.id) === person;

/** Whether a message is from the reader's side. To a gym's owner, messages of its former owners count as their own. */
export const isFromOwnSide = (me: string, { clientId }: Conversation, message: Message): boolean =>
  isFrom(me, message) || Boolean(clientId && clientId !== me && !isFrom(clientId, message));

export const isOptimisticMessageId = (id: unknown): boolean => String(id ?? "").startsWith("optimistic:");

/**
 * A key for the recipient in a conversation. Unlike the conversation's id, it stays the same when the conversation is
 * cleared. A client has a chat with the company and one with the coach. An owner has one with each client, who may get
 * another coach.
 */
export const readerOf = ({ id, companyId, clientId, otherUser }: Conversation): string => {
  if (companyId && otherUser?.id !== clientId) return `company:${companyId}:${clientId ?? ""}`;
  return otherUser?.id ? personAsReader(otherUser.id) : id;
};

export const personAsReader = (personId: string): string => `person:${personId}`;
