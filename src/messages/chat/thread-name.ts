import { type Conversation, isFrom, isFromOwnSide, type Message } from "@/domain/messages/records";
import type { Translate } from "@/i18n/translate";

/** The display name of a thread: that of the gym, or of the other person. */
export function threadDisplayName(conversation: Conversation | null | undefined, t: Translate): string {
  const { companyId, company, otherUser } = conversation ?? {};
  if (companyId) return company?.name || otherUser?.name || t("app.messages.companyThreadLabel");
  return otherUser?.name || t("app.messages.coachFallback");
}

/**
 * The sender of a message. In a gym's thread several people write, but the conversation has the name of only one of
 * them.
 */
export function senderName(message: Message, conversation: Conversation, me: string, t: Translate): string {
  const { companyId, otherUser } = conversation;
  // An owner who coaches the client goes on in the gym's thread as their coach.
  if (companyId ? isFrom(me, message) : isFromOwnSide(me, conversation, message)) return t("app.messages.me");
  return (isFrom(otherUser?.id, message) && otherUser?.name) || threadDisplayName(conversation, t);
}
