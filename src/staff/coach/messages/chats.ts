import { readMoment } from "@/domain/dates";
import { type Conversation, ofCoach } from "@/domain/messages/records";
import { displayName, statusOf } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { asTyped } from "@/i18n/as-typed";

/** A client, and what the coach and they have written. */
export interface Chat {
  id: string;
  client: CoachClient;
  name: string;
  conversation?: Conversation;
  /** They have left: what was can be read, and nothing is written any more. */
  hasLeft: boolean;
  /** Nobody writes with those who have left or wait to be accepted. They are listed for what has been written. */
  isListed: boolean;
  /** When something last happened here; zero when nobody has written yet. */
  lastAt: number;
  searched: string;
}

const lastAtOf = ({ lastMessageAt, latestMessage }: Conversation): number =>
  (readMoment(lastMessageAt) ?? readMoment(latestMessage?.createdAt))?.getTime() ?? 0;

/** By the client's id, each with the one that is in use. */
function newestByClient(conversations: readonly Conversation[]): ReadonlyMap<string, Conversation> {
  const newest = new Map<string, Conversation>();
  for (const conversation of ofCoach(conversations)) {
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
        searched: asTyped(`${name ?? ""} ${email ?? ""}`),
      };
    })
    .sort((a, b) => Number(!a.conversation) - Number(!b.conversation) || b.lastAt - a.lastAt);
}

/** The chats of the list that a search finds. */
export function foundChats(chats: readonly Chat[], search: string): readonly Chat[] {
  const wanted = asTyped(search);
  return chats.filter(({ isListed, searched }) => isListed && searched.includes(wanted));
}

/** The client whose chat an address names: by their id, or by that of a conversation. */
export const clientNamed = (
  { client, conversation }: { client?: string; conversation?: string },
  conversations: readonly Conversation[],
): string | undefined =>
  client ?? ofCoach(conversations).find(({ id }) => id === conversation)?.otherUser?.id;
