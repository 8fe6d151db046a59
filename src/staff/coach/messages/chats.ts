import { parseTimestamp } from "@/domain/dates";
import { type Conversation, coachConversations } from "@/domain/messages/records";
import { displayName, statusOf } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { normalizeForSearch } from "@/i18n/normalize-for-search";

/** A client, with the coach's conversation with them. */
export interface Chat {
  id: string;
  client: CoachClient;
  name: string;
  conversation?: Conversation;
  /** The client has left: the chat is read-only. */
  hasLeft: boolean;
  /** Nobody can write to pending or former clients: they are only listed if there is a conversation. */
  isListed: boolean;
  /** The time of the last message; 0 without one. */
  lastAt: number;
  searched: string;
}

const lastAtOf = ({ lastMessageAt, latestMessage }: Conversation): number =>
  (parseTimestamp(lastMessageAt) ?? parseTimestamp(latestMessage?.createdAt))?.getTime() ?? 0;

/** The latest conversation of each client, by the client's id. */
function newestByClient(conversations: readonly Conversation[]): ReadonlyMap<string, Conversation> {
  const newest = new Map<string, Conversation>();
  for (const conversation of coachConversations(conversations)) {
    const id = conversation.otherUser?.id;
    const known = id ? newest.get(id) : undefined;
    if (id && (!known || lastAtOf(conversation) > lastAtOf(known))) newest.set(id, conversation);
  }
  return newest;
}

/** The coach's chats, the latest first. */
export function chatsOf(
  clients: readonly CoachClient[],
  conversations: readonly Conversation[],
  nameless: string,
): Chat[] {
  const byClient = newestByClient(conversations);
  return clients
    .flatMap((client) => {
      const { id, name, email } = client;
      const conversation = id ? byClient.get(id) : undefined;
      if (!id) return [];
      const status = statusOf(client);
      return {
        id,
        client,
        name: displayName(client) || nameless,
        conversation,
        hasLeft: status === "inactive",
        isListed: conversation !== undefined || !["inactive", "pending"].includes(status),
        lastAt: conversation ? lastAtOf(conversation) : 0,
        searched: normalizeForSearch(`${name ?? ""} ${email ?? ""}`),
      };
    })
    .sort((a, b) => Number(!a.conversation) - Number(!b.conversation) || b.lastAt - a.lastAt);
}

/** The chats of the list that a search finds. */
export function foundChats(chats: readonly Chat[], search: string): readonly Chat[] {
  const wanted = normalizeForSearch(search);
  return chats.filter(({ isListed, searched }) => isListed && searched.includes(wanted));
}

/** The id of the client whose chat the URL names, by the client's id or a conversation's. */
export const clientNamed = (
  { client, conversation }: { client?: string; conversation?: string },
  conversations: readonly Conversation[],
): string | undefined =>
  client ?? coachConversations(conversations).find(({ id }) => id === conversation)?.otherUser?.id;
